using Engine.Assets;

namespace Content;

/// <summary>The assets that a job made, and the addresses that its file refers to.</summary>
sealed record Result(string Key, List<AssetInfo> Assets, List<(string Address, string Path, int Line)> Needs);
