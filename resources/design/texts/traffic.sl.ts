<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="sl" sourcelanguage="sl">
<context>
    <name>texts</name>
    <message><source>51</source><translation>Talne/</translation></message>
    <message><source>52</source><translation>Znaki/</translation></message>
    <message><source>54</source><translation>
Mesto stebra ob cesti: </translation></message>
    <message><source>55</source><translation>
Točka, kjer naj bo steber narisan: </translation></message>
    <message><source>56</source><translation>
Smer vožnje, za katero velja znak: </translation></message>
    <message><source>57</source><translation>
Pokaži steber, na katerega dodajaš znak: </translation></message>
    <message><source>58</source><translation>
Znak na obstoječi steber ali nov steber [Znak/Steber]: </translation></message>
    <message><source>59</source><translation>Znak Steber _ Znak Steber</translation></message>
    <message><source>60</source><translation>Mesto novega znaka, šteto od spodaj </translation></message>
    <message><source>61</source><translation>
Pokaži steber, s katerega odstranjuješ znak: </translation></message>
    <message><source>62</source><translation>Mesto znaka, šteto od spodaj </translation></message>
    <message><source>63</source><translation>Znak Steber _ Znak Steber</translation></message>
    <message><source>64</source><translation>
Izbriši [Znak/Steber]: </translation></message>
    <message><source>65</source><translation>
Pokaži steber, ki ga želiš izbrisati: </translation></message>
    <message><source>66</source><translation>
Mesto talne označbe: </translation></message>
    <message><source>67</source><translation>
Pokaži talno označbo, ki jo želiš izbrisati: </translation></message>
    <message><source>68</source><translation>
Smer vožnje: </translation></message>
    <message><source>69</source><translation>Znak Steber Talna Prehod _ Znak Steber Talna Prehod</translation></message>
    <message><source>70</source><translation>
Izbriši [Znak/Steber/Talna/Prehod]: </translation></message>
    <message><source>71</source><translation>Oznaka</translation></message>
    <message><source>72</source><translation>Stacionaža</translation></message>
    <message><source>73</source><translation>Faktor velikosti mora biti število.</translation></message>
    <message><source>74</source><translation>Višina napisa stacionaže mora biti število.</translation></message>
    <message><source>75</source><translation>Višina imena znaka mora biti število.</translation></message>
    <message><source>76</source><translation>Steber [višina]</translation></message>
    <message><source>77</source><translation>Steber </translation></message>
    <message><source>79</source><translation>
Začetek prve črte, odmaknjen od roba vozišča: </translation></message>
    <message><source>80</source><translation>
Točka v smeri, v kateri si črte sledijo: </translation></message>
    <message><source>81</source><translation>
Izberi prvi rob vozišča (polilinijo): </translation></message>
    <message><source>82</source><translation>
Izberi drugi rob vozišča (polilinijo): </translation></message>
    <message><source>84</source><translation>
Pokaži prehod, ki ga želiš izbrisati: </translation></message>
    <message><source>85</source><translation>
Dolžina črt &lt;</translation></message>
    <message><source>86</source><translation>
Širina črt &lt;</translation></message>
    <message><source>87</source><translation>
Razmik med črtami &lt;</translation></message>
    <message><source>88</source><translation>
Izberi referenčno linijo čez cesto: </translation></message>
    <message><source>89</source><translation>Izberi en sam objekt.</translation></message>
    <message><source>90</source><translation>Izbrani objekt ni linija.</translation></message>
    <message><source>91</source><translation>
Odmik prehoda od referenčne linije: </translation></message>
    <message><source>92</source><translation>
Stran, na kateri leži prehod, ali [Točka/Simetrično] &lt;Simetrično&gt;: </translation></message>
    <message><source>93</source><translation>Točka Simetrično _ Tocka Simetricno</translation></message>
    <message><source>94</source><translation>
Stran referenčne linije, na kateri leži prehod: </translation></message>
    <message><source>95</source><translation>Prehoda tu ni mogoče izrisati. Robova morata biti poliliniji, ki ju prehod seka po enkrat, prva črta pa mora ležati med njima. Kjer se cesta obrne nazaj, narišite čez njena robova kratki poliliniji. Črte 3D trupa niso robovi.</translation></message>
    <message><source>50100</source><translation>
Vnos nove oznake [Da/Ne]: </translation></message>
    <message><source>50101</source><translation>Da Ne _ Da Ne</translation></message>
    <message><source>50102</source><translation>Ime sloja je prazno ali vsebuje nedovoljene znake.</translation></message>
    <message><source>50103</source><translation>%s je tudi ime drugega prometnega znaka ali talne označbe v tem delovnem prostoru: %s. Eno od datotek preimenujte.</translation></message>
    <message><source>50104</source><translation>Cesta nima takega znaka ali označbe.</translation></message>
    <message><source>50594</source><translation>prehod za pešce</translation></message>
</context>
</TS>
