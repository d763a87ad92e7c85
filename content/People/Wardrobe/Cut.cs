namespace People.Wardrobe;

/// What the shader draws on a piece. It knows these by number.
enum Cut : byte { None, Hoodie, Plain, Stripes, Jacket, Coat, Trousers, Shoe, Badge,
    Knit, Polo, Checks, Gilet, Raincoat, Dress, Joggers, Pleats, Singlet }
