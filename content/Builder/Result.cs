using Engine.Assets;

namespace Content;

/// What a job made, and the assets that its file names.
sealed record Result(string Key, List<AssetInfo> Assets, List<(string Address, string Path, int Line)> Needs);
