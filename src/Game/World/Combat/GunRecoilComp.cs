using System.Numerics;
using Veyra.Config;
using Property = Veyra.Config.ConfigEnum.WeaponPropertyType;

namespace Veyra.World.Combat;

/// <summary>Shakes and moves the player's view with each shot and lets it return, except for what the player has compensated.</summary>
public sealed class GunRecoilComp(RemoteWeapon gun)
{
    RecoilConfig? config;
    string? loaded;
    int index;
    float sinceShot = float.PositiveInfinity;

    /// <summary>Angles in degrees, right and up, by which the current shot moves the view.</summary>
    Vector2 kick;

    /// <summary>Angles in degrees by which the view still has to return.</summary>
    Vector2 owed;
    float ownPitch;

    public void ActiveRecoil()
    {
        if (config == null)
            return;
        index = sinceShot > config.fireResetDelayTime ? 0 : index + 1;
        // Drops the rest of the previous shot's movement.
        sinceShot = 0;
        var share = Math.Min((float)index / Math.Max(gun.Gun.Magazine.Capacity, 1), 1);
        // Accessories of the gun may reduce the recoil.
        var yaw = config.factorYaw + gun.Attribute.GetValue(Property.HorizontalRecoilCoefficient);
        var pitch = config.factorPitch + gun.Attribute.GetValue(Property.VerticalRecoilCoefficient);
        kick = new Vector2(config.baseYaw.Evaluate(share) * yaw * Chance(), config.basePitch.Evaluate(share) * pitch * Chance());
        ownPitch = TPSCameraController.Instance.Pitch;
        CameraManager.ShakeCamera(config.shakeConfig);
    }

    public void Stop()
    {
        sinceShot = float.PositiveInfinity;
        kick = owed = default;
    }

    internal void Update(float deltaTime)
    {
        Load();
        if (config == null || float.IsPositiveInfinity(sinceShot))
            return;
        // If the player has pulled the view down against the recoil, the view returns by that much less.
        var pulled = TPSCameraController.Instance.Pitch - ownPitch;
        if (pulled > 0 && owed.Y > 0)
            owed.Y = Math.Max(owed.Y - pulled, 0);
        var before = sinceShot;
        sinceShot += deltaTime;
        var up = kick * (Share(sinceShot, 0, config.recoilDelayTime) - Share(before, 0, config.recoilDelayTime));
        owed += up;
        var rest = config.recoilDelayTime + config.recoilResetTime - Math.Max(before, config.recoilDelayTime);
        var back = sinceShot <= config.recoilDelayTime ? default : rest <= deltaTime ? owed : owed * (deltaTime / rest);
        owed -= back;
        if (up != back)
            EventManager.SendEvent(CameraEvents.WeaponRecoiled, up - back);
        ownPitch = TPSCameraController.Instance.Pitch;
        if (rest <= deltaTime && sinceShot > config.fireResetDelayTime)
            sinceShot = float.PositiveInfinity;
    }

    static float Share(float time, float from, float length) => Math.Clamp((time - from) / length, 0, 1);

    float Chance() => 1 + config!.random * (2 * Rand.EvaluateFloat() - 1);

    void Load()
    {
        if (loaded != null)
            return;
        loaded = ConfigLoader.GunMap.GetValueOrDefault(gun.CfgId)?.recoilConfigPath ?? "";
        if (loaded != "")
            Take().Forget();

        async Task Take() => config = await LoaderManager.LoadAssetAsync<RecoilConfig>(loaded);
    }
}
