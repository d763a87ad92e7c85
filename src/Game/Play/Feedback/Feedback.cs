namespace Veyra.Play.Feedback;

/// What a player tells us, with the names that the server reads.
sealed record Feedback(long UserId, long Type, string Content, string Phone, string Email, long QQ, IReadOnlyList<string> Medias,
    string Device, string Version, string Ip, string NetworkType, string[] Log);
