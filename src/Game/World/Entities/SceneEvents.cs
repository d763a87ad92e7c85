using Veyra.Protocol;

namespace Veyra.World.Entities;

/// What the server's frames tell has happened, in their order. The folder that shows it listens.
public static class SceneEvents
{
    public static readonly Event<HitData> Hit = new("SceneHit");
    public static readonly Event<KillInfo> Kill = new("SceneKill");
    public static readonly Event<CrashData> Crash = new("SceneCrash");
    public static readonly Event<ShotData> Shot = new("SceneShot");
    public static readonly Event<ThrowItemBombInfo> ThrowBomb = new("SceneThrowBomb");
    public static readonly Event<ExplosionInfo> Explosion = new("SceneExplosion");
    public static readonly Event<TempKeyFrameEvent> Frame = new("SceneFrame");
}
