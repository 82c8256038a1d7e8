# make run    builds the release and opens the host with the plug-in and a sample; without a display it runs
#             the sample as a script and leaves a drawing and a picture in out/
# make test   builds and runs all tests under sanitizers
# make build  only builds the release
# make bench  runs the benchmarks
.PHONY: run test build bench packages

build: packages
	cmake --preset release
	cmake --build --preset release

run: build
	tools/run-sample

test: packages
	cmake --preset test
	cmake --build --preset test
	ctest --preset test

bench: packages
	cmake --preset bench
	cmake --build --preset bench
	tools/run-benchmarks

packages:
	@tools/install-packages
