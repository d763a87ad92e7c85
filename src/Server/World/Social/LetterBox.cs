namespace Veyra.Server.World;

/// <summary>The letters of a role. Clients know each by its position, counted from 1, so letters are never removed from the list.</summary>
sealed record LetterBox(List<Letter> Letters);
