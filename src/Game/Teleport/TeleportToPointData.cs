using Engine.Assets;

namespace Veyra.Gameplay.Manager;

/// How the camera comes down onto the player.
public sealed class TeleportToPointData : DataAsset
{
    /// Seconds in which he sees the city from above.
    public float wait = 1.5f;

    public Fall[] falls = [];

    /// Metres down, in how many seconds, and a pause after it.
    public sealed class Fall
    {
        public float height;
        public float time;
        public float wait;
    }
}
