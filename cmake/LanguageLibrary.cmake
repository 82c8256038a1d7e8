# Language libraries: what a module says and shows in one language, in one binary file that it loads and
# changes while it runs.
#
#   ruvi_language_library(TrResSlo LANGUAGE sl FOLDER resources/terrain)
#
# makes bin/TrResSlo.rcc from the folder's
#
#   dialogs/214.ui    a dialog by its number, made with Qt Designer, its texts in Slovenian
#   menus/212.ui      a menu by its number: a main window whose menu bar holds the sub-menus in order; each
#                     action is named command32768 by the number it sends, or command32768_tin where
#                     another entry with another text sends the same
#   bitmaps/NAME.svg  a picture by its name, or NAME.png
#   texts.sl.ts       texts by number: <source> is the number, <translation> the text
#   dialogs.en.ts     the dialogs' and menus' texts in another language
#
# A large library keeps its translations in pieces, anywhere below the folder: texts/AREA.sl.ts, and dialogs/214.en.ts
# beside its dialog.
#
# A new text: the same number in texts.sl.ts and in texts.en.ts. A new dialog, or a changed text in one: save
# the .ui file, build the target translate_terrain (named for the folder), and fill in what it added to
# dialogs.en.ts with Qt Linguist or an editor. A new language: copy texts.en.ts and dialogs.en.ts to
# texts.de.ts and dialogs.de.ts, translate them, and call the function once more with LANGUAGE de. What a
# language leaves out is shown in Slovenian in dialogs, and missing as a text.
function(ruvi_language_library name)
  cmake_parse_arguments(ARG "" "LANGUAGE;FOLDER" "" ${ARGN})
  set(folder ${CMAKE_SOURCE_DIR}/${ARG_FOLDER})
  set(work ${CMAKE_CURRENT_BINARY_DIR}/${name})
  set(library ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/${name}.rcc)
  file(GLOB_RECURSE translations CONFIGURE_DEPENDS ${folder}/*.${ARG_LANGUAGE}.ts)
  file(GLOB files CONFIGURE_DEPENDS RELATIVE ${folder}
       ${folder}/dialogs/*.ui ${folder}/menus/*.ui ${folder}/bitmaps/*.svg ${folder}/bitmaps/*.png)

  set(entries "<file alias=\"texts.qm\">${work}/texts.qm</file>\n")
  foreach(file ${files})
    string(APPEND entries "<file alias=\"${file}\">${folder}/${file}</file>\n")
  endforeach()
  file(CONFIGURE OUTPUT ${work}/library.qrc CONTENT "<RCC><qresource>\n${entries}</qresource></RCC>\n")

  list(TRANSFORM files PREPEND ${folder}/)
  add_custom_command(
    OUTPUT ${library}
    COMMAND Qt6::lrelease -silent ${translations} -qm ${work}/texts.qm
    COMMAND Qt6::rcc --binary ${work}/library.qrc -o ${library}
    DEPENDS ${translations} ${files} ${work}/library.qrc
    COMMENT "Language library ${name}" VERBATIM)
  add_custom_target(${name} ALL DEPENDS ${library})

  get_filename_component(module ${ARG_FOLDER} NAME)
  file(GLOB dialog_texts ${folder}/dialogs.*.ts)
  if(dialog_texts AND NOT TARGET translate_${module})
    add_custom_target(translate_${module}
      COMMAND Qt6::lupdate -silent -locations none -no-obsolete -source-language sl
              ${folder}/dialogs ${folder}/menus -ts ${dialog_texts} VERBATIM)
  endif()
endfunction()
