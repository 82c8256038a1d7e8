<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>51</source><translation>Talne/</translation></message>
    <message><source>52</source><translation>Znaki/</translation></message>
    <message><source>54</source><translation>
Place of the post beside the road: </translation></message>
    <message><source>55</source><translation>
Point at which the post is to be drawn: </translation></message>
    <message><source>56</source><translation>
Direction of the traffic that the sign is for: </translation></message>
    <message><source>57</source><translation>
Pick the post that gets the sign: </translation></message>
    <message><source>58</source><translation>
A sign on an existing post, or a new post [Sign/Post]: </translation></message>
    <message><source>59</source><translation>Sign Post _ Znak Steber</translation></message>
    <message><source>60</source><translation>Place of the new sign, counted from the bottom </translation></message>
    <message><source>61</source><translation>
Pick the post that loses a sign: </translation></message>
    <message><source>62</source><translation>Place of the sign, counted from the bottom </translation></message>
    <message><source>63</source><translation>Sign Post _ Znak Steber</translation></message>
    <message><source>64</source><translation>
Delete [Sign/Post]: </translation></message>
    <message><source>65</source><translation>
Pick the post to delete: </translation></message>
    <message><source>66</source><translation>
Place of the road mark: </translation></message>
    <message><source>67</source><translation>
Pick the road mark to delete: </translation></message>
    <message><source>68</source><translation>
Direction of the traffic: </translation></message>
    <message><source>69</source><translation>Sign Post Mark Crossing _ Znak Steber Talna Prehod</translation></message>
    <message><source>70</source><translation>
Delete [Sign/Post/Mark/Crossing]: </translation></message>
    <message><source>71</source><translation>Name</translation></message>
    <message><source>72</source><translation>Station</translation></message>
    <message><source>73</source><translation>The scale factor must be a number.</translation></message>
    <message><source>74</source><translation>The height of the station text must be a number.</translation></message>
    <message><source>75</source><translation>The height of a sign's name must be a number.</translation></message>
    <message><source>76</source><translation>Post [height]</translation></message>
    <message><source>77</source><translation>Post </translation></message>
    <message><source>79</source><translation>
Start of the first stripe, clear of the carriageway's edge: </translation></message>
    <message><source>80</source><translation>
A point in the direction in which the stripes follow: </translation></message>
    <message><source>81</source><translation>
Select the first edge of the carriageway (a polyline): </translation></message>
    <message><source>82</source><translation>
Select the second edge of the carriageway (a polyline): </translation></message>
    <message><source>84</source><translation>
Pick the crossing to delete: </translation></message>
    <message><source>85</source><translation>
Length of the stripes &lt;</translation></message>
    <message><source>86</source><translation>
Width of the stripes &lt;</translation></message>
    <message><source>87</source><translation>
Gap between the stripes &lt;</translation></message>
    <message><source>88</source><translation>
Select a reference line across the road: </translation></message>
    <message><source>89</source><translation>Select one object only.</translation></message>
    <message><source>90</source><translation>That is not a line.</translation></message>
    <message><source>91</source><translation>
Distance of the crossing from the reference line: </translation></message>
    <message><source>92</source><translation>
Side on which the crossing lies, or [Point/Symmetric] &lt;Symmetric&gt;: </translation></message>
    <message><source>93</source><translation>Point Symmetric _ Tocka Simetricno</translation></message>
    <message><source>94</source><translation>
Side of the reference line on which the crossing lies: </translation></message>
    <message><source>95</source><translation>No crossing can be laid here. The edges must be polylines that it meets once each, and its first stripe must fit between them. Where the road turns back, draw short polylines over its edges. Lines of the 3D body are no edges.</translation></message>
    <message><source>50100</source><translation>
Enter another [Yes/No]: </translation></message>
    <message><source>50101</source><translation>Yes No _ Da Ne</translation></message>
    <message><source>50102</source><translation>The layer's name is empty, or has characters that a name can't have.</translation></message>
    <message><source>50103</source><translation>%s is also the name of another sign or road mark in this workspace: %s. Rename one of the two files.</translation></message>
    <message><source>50104</source><translation>The road has no such sign or mark.</translation></message>
    <message><source>50594</source><translation>the pedestrian crossing</translation></message>
</context>
</TS>
