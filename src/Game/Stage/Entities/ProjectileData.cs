namespace Veyra.Stage.Entities;

/// What flies: a template of its own, or a plain box without one.
public record ProjectileData(string Template = "");
