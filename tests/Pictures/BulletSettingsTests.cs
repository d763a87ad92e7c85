using CitySim.Core;
using CitySim.Crowd;
using CitySim.Damage;
using CitySim.Traffic;
using Engine.Entities;
using Engine.Physics;
using Engine.Sound.Mixing;
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

/// <summary>What designers set in the trace of a bullet happens in the game.</summary>
public sealed class BulletSettingsTests
{
    const string Flare = "Effects/Flare.prefab", Smoke = "Effects/Smoke.prefab";

    static readonly Vector3 muzzle = new(0, 1.3f, 0.5f), ahead = new(0, 0, 12), away = new(9, 0, 20);

    Twin twin = null!;

    static PedController Ped => PedManager.Query(Twin.Entity)!;

    [Fact]
    public void Each_setting_of_a_trace_takes_effect()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        TestGround.Box(new Vector3(0, -0.5f, 0), new Vector3(90, 1, 90));
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        TestGround.WaitFor(Task.WhenAll(NetManager.CreateInstance(), ObjectPoolUtility.CreateInstance(), EffectManager.CreateInstance()));
        twin = new Twin(5);
        Shooting.Give(10001, 5, 12);
        TestGround.Hold("", 0.5);

        // A homing bullet follows whoever it was aimed at; a straight one misses a person who runs aside.
        var slow = new ParabolicTraceConfig { emissionSpeed = 15, lifeTime = 3 };
        Assert.Equal(1, HitsOf(slow, ahead, ahead));
        Assert.Equal(0, HitsOf(slow, ahead, ahead + Vector3.UnitX * 3));
        foreach (var homing in new ThrowableTraceConfig[]
            { new TrackingTraceConfig { lifeTime = 3 }, new BezierTrackingTraceConfig { lifeTime = 3 } })
        {
            Assert.Equal(1, HitsOf(homing, ahead, ahead + Vector3.UnitX * 3));
            HomingBulletsHitEachPart(homing);
            HomingBulletsHitPassersBy(homing);
        }

        // After a quarter of a turn the spiral is beside its middle line.
        var spiral = new SpiralTraceConfig { lifeTime = 3, spiral = new() { radius = 0.8f, spiralClearance = 46, fadeDuration = 0.01f } };
        Assert.Equal(0, HitsOf(spiral, ahead, ahead));
        Assert.Equal(1, HitsOf(spiral, ahead - Vector3.UnitX * 0.8f, ahead - Vector3.UnitX * 0.8f)
            + HitsOf(spiral, ahead + Vector3.UnitX * 0.8f, ahead + Vector3.UnitX * 0.8f));

        ShellsStopBullets();
        HitsAreShown();
        ShotsArriveAtOnce();
    }

    /// <summary>Homing bullets hit chest and limbs of a person who stands sideways, or turns during the flight.</summary>
    void HomingBulletsHitEachPart(ThrowableTraceConfig homing)
    {
        foreach (var (bone, next) in new[] { ("Spine", "Head"), ("LeftUpperArm", "LeftForearm"), ("LeftShin", "LeftFoot") })
            foreach (var (from, to) in new[] { (0, 0), (90, 90), (0, 180) })
            {
                TestGround.Hold("", 0.7, () => twin.Tell((ahead, new Vector3(0, from, 0), 0)));
                var part = (Ped.Transform.FindDeep(bone)!.Position + Ped.Transform.FindDeep(next)!.Position) / 2;
                var hits = HitsOf(homing, ahead, ahead, part - Vector3.UnitY * muzzle.Y, turns: (from, to));
                Assert.True(hits == 1, $"{homing.GetType().Name} misses {bone} of a person who turns from {from} to {to} degrees.");
            }
    }

    /// <summary>The back of a passer-by who walks can be aimed at as well as the front.</summary>
    void HomingBulletsHitPassersBy(ThrowableTraceConfig homing)
    {
        var streets = DefaultWorldUtils.CreateWorld();
        var hits = 0;
        void Count(BodyPartType part) => hits++;
        EventManager.Subscribe(CombatEvents.HitOthers, Count);
        foreach (var beside in new[] { -0.33f, 0, 0.33f })
        {
            hits = 0;
            var passer = streets.Create();
            streets.Add<AliveTag>(passer);
            streets.Add(passer, new NpcTypeComponent(NpcType.Npc));
            streets.Add(passer, new LocalTransform(ahead, Quaternion.Identity));
            HitsOf(homing, away, away, ahead + Vector3.UnitX * beside,
                walk: share => streets.Write<LocalTransform>(passer).Position = ahead + Vector3.UnitX * (1.4f * share));
            Assert.True(hits == 1, $"{homing.GetType().Name} misses a passer-by at {beside} m.");
            streets.Destroy(passer);
        }
        EventManager.Unsubscribe(CombatEvents.HitOthers, Count);
        DefaultWorldUtils.DisposeWorld();
    }

    /// <summary>A bullet that has just missed somebody ends there, and the colliders within the shell are off.</summary>
    void ShellsStopBullets()
    {
        var bone = new Engine.SceneObject("bone") { Layer = Layers.Find("PlayerBones") };
        bone.Transform.SetParent(Ped.Transform, keepWorldPose: false);
        var inner = bone.Add<SphereCollider>();
        Ped.RemoveComp<ColliderOperateComp>();
        Ped.AddComp<ColliderOperateComp>();
        var passer = new Engine.SceneObject("passer") { Layer = Layers.Find("Npc") };
        passer.Transform.Position = new Vector3(0, 1, 5);
        passer.Add<CapsuleCollider>().Height = 1.8f;
        Assert.Equal(1, HitsOf(new ParabolicTraceConfig(), ahead, ahead));
        Assert.Equal(0, HitsOf(new ParabolicTraceConfig { outerLayer = ["Npc"] }, ahead, ahead));
        passer.Destroy();
        Assert.True(inner.IsEnabled);
        var past = ahead + new Vector3(0.27f, 0.35f, 0);
        Assert.Equal(0, HitsOf(new ParabolicTraceConfig { outerLayer = ["Ped"], innerLayer = ["PlayerBones", "Ped"] }, ahead, ahead, past));
        Assert.Equal((false, true), (inner.IsEnabled, Ped.Collider!.IsEnabled));
        bone.Destroy();
    }

    /// <summary>The trace's own effects and sounds replace the usual ones; extra ones stay with the person.</summary>
    void HitsAreShown()
    {
        var trace = new ParabolicTraceConfig
        {
            hitConfigs =
            [
                new() { targetType = TargetType.Vehicle, hitEffect = Flare, hitAudio = "Player_Cough" },
                new() { targetType = TargetType.Ground, hitAudio = "Player_Hurt" },
            ],
            extraHitConfigs = [new() { hitEffect = Smoke, hitAudio = "Player_Cough" }],
        };
        foreach (var (layer, effect, sound) in new[] { ("Car", "Flare", "Player_Cough"), ("Grounds", "HitStone", "Player_Hurt") })
        {
            var wall = TestGround.Box(new Vector3(0, 1, 6), new Vector3(3, 3, 0.2f), layer: layer);
            EffectManager.Clear();
            HitsOf(trace, away, away, ahead, 0.1);
            Assert.Equal(effect, Assert.Single(Scene.FindAll<EffectControl>()).Object.Name);
            Assert.Contains(Scene.Loaded.SelectMany(static scene => scene.Roots), place => Mixer.IsPlaying(sound, place));
            wall.Destroy();
        }
        EffectManager.Clear();
        Ped.Data!.UpdateData(new PlayerDataUpdate { EquipProto = new()
            { ActiveThrowItemCellIndex = -1, ActiveHandheldCellIndex = -1,
                WeaponList = { new() { Weapon = Shooting.Make(20001, 8, 30) } } } });
        TestGround.Hold("", 0.5);
        Bullet.Fire(Ped.GetComp<WeaponComp>()!.Gun!, muzzle + Vector3.UnitZ * 3, -Vector3.UnitZ);
        TestGround.Hold("", 0.1);
        Assert.Contains(Scene.FindAll<EffectControl>(), static effect => effect.Object.Name == "HitBody");
        Assert.Equal("Smoke", TestGround.Player.Object.GetInChildren<EffectControl>()?.Object.Name);
        Assert.True(Mixer.IsPlaying("Player_Cough", TestGround.Player.Object));
    }

    /// <summary>Guns with instantaneous bullets hit at once, whatever the speed of the trace, and draw a line up to the hit.</summary>
    void ShotsArriveAtOnce()
    {
        var row = ConfigLoader.GunMap[10001];
        row.bulletType = ConfigEnum.BulletType.InstantaneousBullet;
        var trace = new ParabolicTraceConfig { emissionSpeed = 1, instantaneousBulletInfo = { effectDuration = 0.5f } };
        Assert.Equal(1, HitsOf(trace, ahead, ahead, seconds: 0.017));
        TestGround.Hold("", 0.2);
        var line = Assert.Single(Scene.FindAll<EffectControl>(), static effect => effect.Object.Name == "Tracer").Get<Line>()!;
        Assert.Equal(muzzle, line.Points[0]);
        Assert.InRange(line.Points[1].Z, 11.6f, 12);
        TestGround.Hold("", 0.5);
        Assert.DoesNotContain(Scene.FindAll<EffectControl>(), static effect => effect.Object.Name == "Tracer");
        trace.instantaneousBulletInfo.maxDistance = 9;
        Assert.Equal(0, HitsOf(trace, ahead, ahead, seconds: 0.017));
        row.bulletType = ConfigEnum.BulletType.NormalBullet;
    }

    /// <summary>
    /// Returns how often a bullet hits the other player, who runs from one place to another and turns during its flight. It is aimed at his
    /// chest, or at the given place at that height. <paramref name="walk"/> moves somebody else, by the share of the way.
    /// </summary>
    int HitsOf(ThrowableTraceConfig trace, Vector3 from, Vector3 to, Vector3? at = null, double seconds = 1.5,
        (float From, float To) turns = default, Action<float>? walk = null)
    {
        TestGround.Hold("", 0.7, () => twin.Tell((from, new Vector3(0, turns.From, 0), 0)));
        TestGround.Player.CollectAndUploadData();
        Bullet.traces[1] = trace;
        var gun = TestGround.Player.WeaponComp.Gun!;
        var goal = (at ?? ahead) with { Y = (at ?? ahead).Y + muzzle.Y };
        gun.Gun.RaycastDestinationPos = goal;
        Bullet.Fire(gun, muzzle, Vector3.Normalize(goal - muzzle));
        var share = 0f;
        walk?.Invoke(share);
        TestGround.Hold("", seconds, () =>
        {
            twin.Tell((Vector3.Lerp(from, to, share = Math.Min(share + 1 / 45f, 1)),
                new Vector3(0, float.Lerp(turns.From, turns.To, share), 0), 0));
            walk?.Invoke(share);
        });
        return TestGround.Player.CollectAndUploadData()?.HitData.Count ?? 0;
    }
}
