using Veyra.Config;

namespace Veyra.World.Combat;

/// <summary>
/// Calculates the spread of a gun. It grows with movement and with each shot, and shrinks while aiming and during pauses.
/// </summary>
public sealed class BulletDiffusionComp(RemoteWeapon gun)
{
    /// <summary>Degrees per unit of spread when firing from the hip.</summary>
    const float HipDegrees = 0.9f;

    /// <summary>Degrees per unit of spread when aiming.</summary>
    const float AimDegrees = 0.6f;

    GunDiffusionConfig? config;
    string? loaded;
    DiffusionState state = DiffusionState.Stand;
    float steady, kick, sinceShot;

    /// <summary>Half the opening angle in degrees of the cone in which bullets fly.</summary>
    public float Degrees => steady + kick;

    public void ChangeDiffusionState(DiffusionState state) => this.state = state;

    /// <summary>Returns a random direction within the cone, and adds the spread of this shot.</summary>
    public Vector3 Diffusion(Vector3 direction)
    {
        var (away, round) = (Rand.EvaluateFloat() * Degrees * Angles.ToRadians, Rand.EvaluateFloat() * MathF.Tau);
        if (config != null)
        {
            var isAiming = gun.Gun.IsAiming;
            var most = InDegrees(isAiming ? config.maxSpreadAim : config.maxSpreadHip, isAiming);
            var added = InDegrees(isAiming ? config.spreadKickAim : config.spreadKickHip, isAiming);
            var scattering = gun.Attribute.TryGetAttrib(ConfigEnum.WeaponPropertyType.ScatteringCoefficient, out var attrib)
                ? attrib.Percent / 100 : 0;
            kick = Math.Min(kick + added * config.spreadFactors.GetValueOrDefault(state, 1) * (1 + scattering), most);
        }
        sinceShot = 0;
        return Turned(direction, away, round);
    }

    /// <summary>
    /// Tilts the direction by the angle <paramref name="away"/>, towards the side that <paramref name="round"/> gives. Both are in radians.
    /// </summary>
    internal static Vector3 Turned(Vector3 direction, float away, float round)
    {
        var turn = Angles.Looking(direction, Vector3.UnitY);
        var (sin, cos) = MathF.SinCos(away);
        return Vector3.Transform(new Vector3(sin * MathF.Cos(round), sin * MathF.Sin(round), cos), turn);
    }

    internal void Update(float deltaTime)
    {
        Load();
        if (config == null)
            return;
        var isAiming = gun.Gun.IsAiming;
        var spread = (isAiming ? config.baseSpreadAim : config.baseSpreadHip) * config.spreadFactors.GetValueOrDefault(state, 1);
        var goal = InDegrees(spread, isAiming);
        steady += (goal - steady) * Math.Min(deltaTime * 2.5f / Math.Max(config.fadeDuration, 0.01f), 1);
        sinceShot += deltaTime;
        if (sinceShot > config.spreadDecayDelayTime)
        {
            var most = InDegrees(isAiming ? config.maxSpreadAim : config.maxSpreadHip, isAiming);
            kick = Math.Max(kick - most * deltaTime / config.spreadDecayTime, 0);
        }
    }

    static float InDegrees(float radius, bool isAiming) => radius * (isAiming ? AimDegrees : HipDegrees);

    void Load()
    {
        if (loaded != null)
            return;
        loaded = ConfigLoader.GunMap.GetValueOrDefault(gun.CfgId)?.diffusionConfigPath ?? "";
        if (loaded != "")
            Take().Forget();

        async Task Take() => config = await LoaderManager.LoadAssetAsync<GunDiffusionConfig>(loaded);
    }
}
