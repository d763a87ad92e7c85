namespace Veyra.Stage.Entities;

/// <summary>Description of a projectile. If the template is empty, it is shown as a box.</summary>
public record ProjectileData(string Template = "");
