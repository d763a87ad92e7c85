namespace Veyra.Play.Start.Update;

/// <summary>The program's built-in configuration.</summary>
sealed record AppConfig(RegionConfig productionConfig, string websiteUrl)
{
    /// <summary>
    /// Registration number of the game, where the law requires one; empty elsewhere. <see cref="filingPage"/> is the page that shows it.
    /// </summary>
    public string filingNumber { get; init; } = "";

    public string filingPage { get; init; } = "";
}

/// <summary>Address from which a region downloads its packages.</summary>
sealed record RegionConfig(string assetUrl);
