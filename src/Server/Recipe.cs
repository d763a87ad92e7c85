namespace Veyra.Server;

/// What can be made at a workbench, and what it takes for one. Of a material with a count of 0 he only has to have one.
sealed record Recipe(int Product, RecipeMaterial[] Materials);

sealed record RecipeMaterial(int Item, int Count);
