namespace People.Wardrobe;

/// <summary>Patterns that the shader draws on clothes. It knows them by number.</summary>
enum Cut : byte { None, Hoodie, Plain, Stripes, Jacket, Coat, Trousers, Shoe, Badge,
    Knit, Polo, Checks, Gilet, Raincoat, Dress, Joggers, Pleats, Singlet }
