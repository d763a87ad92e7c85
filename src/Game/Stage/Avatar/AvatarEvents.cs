namespace Veyra.Stage.Avatar;

public static class AvatarEvents
{
    /// <summary>A new portrait of the account was taken.</summary>
    public static readonly Event<ulong> HeadIconTaken = new("HeadIconTaken");
}
