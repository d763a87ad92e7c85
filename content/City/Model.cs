namespace City;

/// A mesh in its levels of detail, each shown up to a distance in metres, and all places where it stands. The effect is a
/// template that moves at each of them, or is more than a mesh; it is there in so many levels. Solids stop bodies in place of the
/// one; the surface is a tag that says what they consist of. Where vehicles belong it has a number, so that one can hide it.
sealed record Model(string Name, (MeshData Mesh, float Until)[] Levels, Placement[] Places, string? Material = null, bool HasShadow = true,
    string? FarMaterial = null, Solid? Solid = null, string? Effect = null, int EffectLevels = int.MaxValue,
    Solid[]? Solids = null, string? Surface = null, (Placement Place, int Number)[]? Vehicles = null);
