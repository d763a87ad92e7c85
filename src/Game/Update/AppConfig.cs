namespace Veyra.Gameplay;

/// What is built into the program besides its version.
sealed record AppConfig(RegionConfig productionConfig, string websiteUrl);

/// Where the packages of a region are downloaded from.
sealed record RegionConfig(string assetUrl);
