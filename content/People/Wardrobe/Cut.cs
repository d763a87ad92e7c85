namespace People.Wardrobe;

/// <summary>Patterns that the shader draws on clothes. The shader knows them by their numbers, so their order must not change.</summary>
enum Cut : byte { None, Hoodie, Plain, Stripes, Jacket, Coat, Trousers, Shoe, Badge,
    Knit, Polo, Checks, Gilet, Raincoat, Dress, Joggers, Pleats, Singlet }
