using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>Events in the server's frames, in the order in which they are sent.</summary>
public static class SceneEvents
{
    /// <summary>State of the match that is being played. Sent before all other events of the same frame.</summary>
    public static readonly Event<TreasureHuntProto> Game = new("SceneGame");

    /// <summary>
    /// Name of the invisible walls that limit the area, or an empty text for none. Sent with each frame that describes the surroundings.
    /// </summary>
    public static readonly Event<string> AirWall = new("SceneAirWall");

    public static readonly Event<HitData> Hit = new("SceneHit");
    public static readonly Event<KillInfo> Kill = new("SceneKill");
    public static readonly Event<CrashData> Crash = new("SceneCrash");
    public static readonly Event<ShotData> Shot = new("SceneShot");
    public static readonly Event<ThrowItemBombInfo> ThrowBomb = new("SceneThrowBomb");
    public static readonly Event<ExplosionInfo> Explosion = new("SceneExplosion");
    public static readonly Event<TempKeyFrameEvent> Frame = new("SceneFrame");
}
