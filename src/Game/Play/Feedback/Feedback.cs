namespace Veyra.Play.Feedback;

/// <summary>A player's report as it is sent to the server. The property names are those of the server's JSON.</summary>
sealed record Feedback(long UserId, long Type, string Content, string Phone, string Email, long QQ, IReadOnlyList<string> Medias,
    string Device, string Version, string Ip, string NetworkType, string[] Log);
