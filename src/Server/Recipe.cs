namespace Veyra.Server;

/// <summary>
/// A product of the workbench, and the materials for one piece. A material with a count of 0 is a tool: the player must have it, but keeps
/// it.
/// </summary>
sealed record Recipe(int Product, RecipeMaterial[] Materials);

sealed record RecipeMaterial(int Item, int Count);
