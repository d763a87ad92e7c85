namespace Veyra.Server.World;

/// <summary>The letters of a role. Each has its place as its number, from 1 on, so none is ever taken out.</summary>
sealed record LetterBox(List<Letter> Letters);
