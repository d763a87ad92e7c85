using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// What the server's frames tell has happened, in their order. The folder that shows it listens.
public static class SceneEvents
{
    /// Of the game that is played here, before all that the same frame tells of people and things.
    public static readonly Event<TreasureHuntProto> Game = new("SceneGame");

    /// <summary>The name of the walls that keep players in; empty for none. Sent with each frame that tells of the surroundings.</summary>
    public static readonly Event<string> AirWall = new("SceneAirWall");

    public static readonly Event<HitData> Hit = new("SceneHit");
    public static readonly Event<KillInfo> Kill = new("SceneKill");
    public static readonly Event<CrashData> Crash = new("SceneCrash");
    public static readonly Event<ShotData> Shot = new("SceneShot");
    public static readonly Event<ThrowItemBombInfo> ThrowBomb = new("SceneThrowBomb");
    public static readonly Event<ExplosionInfo> Explosion = new("SceneExplosion");
    public static readonly Event<TempKeyFrameEvent> Frame = new("SceneFrame");
}
