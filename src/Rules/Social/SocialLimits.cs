namespace Veyra.Rules.Social;

/// <summary>Limits for names, teams, followed players, chat and speech.</summary>
public static class SocialLimits
{
    /// <summary>Minimum length of a player's name in UTF-16 code units.</summary>
    public const int ShortestName = 2;

    /// <summary>Maximum length of a player's name in UTF-16 code units.</summary>
    public const int LongestName = 20;

    /// <summary>Maximum number of members of a team.</summary>
    public const int TeamMembers = 4;

    /// <summary>Maximum number of players whom one player can follow.</summary>
    public const int Followed = 100;

    /// <summary>Maximum length of a chat line to everybody in the scene, in characters.</summary>
    public const int PublicLine = 50;

    /// <summary>Maximum length of a private chat line, in characters.</summary>
    public const int PrivateLine = 100;

    /// <summary>Maximum size of a packet of speech in bytes.</summary>
    public const int VoicePacket = 250;
}
