namespace Veyra.Play.Start.Update;

/// What is built into the program besides its version.
sealed record AppConfig(RegionConfig productionConfig, string websiteUrl)
{
    /// Under which the game is registered where that is asked for, and where one can look it up. Empty where it isn't.
    public string filingNumber { get; init; } = "";

    public string filingPage { get; init; } = "";
}

/// Where the packages of a region are downloaded from.
sealed record RegionConfig(string assetUrl);
