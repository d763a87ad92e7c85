namespace Veyra.Server.World;

/// <summary>The numbers of all gifts that a role has already had.</summary>
sealed record HadGifts(List<int> Numbers);
