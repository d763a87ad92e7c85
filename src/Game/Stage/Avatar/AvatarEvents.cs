namespace Veyra.Stage.Avatar;

public static class AvatarEvents
{
    /// Of this account there is a new picture.
    public static readonly Event<ulong> HeadIconTaken = new("HeadIconTaken");
}
