using Engine.Assets;
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>Each effect at three moments of its life, by day and by night.</summary>
public class EffectSheet : PictureTest
{
    /// <summary>Moments of the pictures, as shares of the effect's length.</summary>
    static readonly float[] moments = [0.06f, 0.25f, 0.6f];

    /// <summary>
    /// Name of the effect and the camera's distance in metres. Hits and flashes fly off a wall, the others stand on the ground.
    /// </summary>
    static readonly (string Name, float Distance, bool IsOnGround)[] effects =
    [
        ("Splash", 6, true), ("Plunge", 14, true), ("Dust", 5, true), ("Smoke", 11, true), ("Effect/Perfab/Boom/Boom", 18, true),
        ("GroundFire", 11, true), ("Flare", 12, true), ("ChargeBang", 7, false),
        ("Muzzle", 2.5f, false), ("Sparks", 4, false), ("HitStone", 2.5f, false), ("HitMetal", 2.5f, false),
        ("Effect/Perfab/Vehicle/fx_SmallCarGlasshit", 2.5f, false), ("HitWood", 2.5f, false), ("HitBody", 2.5f, false),
    ];

    protected override void Build()
    {
        AssetStore.Open("effects", new ContentFolder(BuildContent()));
        ShowGround(color: 0xB9AC98);
        Camera.FieldOfView = 24;
    }

    protected override Picture Take()
    {
        var pictures = new List<Picture>();
        foreach (var (name, distance, isOnGround) in effects)
            foreach (var light in new[] { Daylight.Noon, Daylight.Night })
            {
                Graphics.Daylight = light;
                var place = new Vector3(0, isOnGround ? 0 : 1, 0);
                var aim = place + new Vector3(0, isOnGround ? distance * 0.12f : 0, 0);
                LookFrom(aim + new Vector3(0.5f, distance * 0.15f, -distance), aim);
                var copy = AssetStore.Default.LoadNow($"{(name.Contains('/') ? "" : "Effects/")}{name}.prefab")
                    .Get<Template>()!.Instantiate();
                copy.Transform.SetPose(place, Angles.ToRotation(new Vector3(0, isOnGround ? 0 : 90, 0)));
                var effect = copy.Get<EffectControl>()!;
                effect.Create(name);
                effect.Play();
                var passed = 0f;
                foreach (var moment in moments)
                {
                    Stage.Pass((moment - passed) * effect.freeTimeMillSecond / 1000);
                    passed = moment;
                    pictures.Add(Graphics.Read().Resized(320, 180));
                }
                copy.DestroyNow();
            }
        return Sheet.Of(pictures, moments.Length * 2);
    }
}
