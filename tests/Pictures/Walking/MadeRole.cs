using Engine.Animation;
using Engine.Physics;
using Veyra.Config;
using Veyra.Play.Start;

namespace PicturesTests.Walking;

/// <summary>The set on which a new role is made, without a server.</summary>
static class MadeRole
{
    /// <summary>Seconds of game time after which the set is shown.</summary>
    const double Opened = 12;

    internal static RoleStage Open(string content, ConfigEnum.Gender gender)
    {
        var loop = GameLoop.Current;
        PhysicsWorld.RunIn(loop);
        Animations.RunIn(loop);
        _ = GameProgram.Parts;
        Rand.SetSeed(7);

        var stage = new RoleStage();
        TestGround.WaitFor(Start(content, stage));
        // Waits for a fixed time, however long loading took, so that people blink and shift their weight at the same moments in every run.
        for (double left; (left = Opened - Time.Now) > 1e-4;)
            Stage.Step(Math.Min(left, 0.25));
        Rand.SetSeed(7);
        stage.SetGender(gender, null);
        Run(0.5f);
        return stage;
    }

    internal static void Run(float seconds) => Stage.Pass(seconds);

    static async Task Start(string content, RoleStage stage)
    {
        await GameInterface.Start(content);
        Engine.Assets.AssetStore.Default.LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        BodyParts.InitPartCfg();
        await AudioManager.CreateInstance();
        await Task.WhenAll(AnimationManager.CreateInstance(), PlayerManager.CreateInstance(), CameraManager.CreateInstance());
        await stage.Open();
    }
}
