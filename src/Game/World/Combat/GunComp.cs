using CitySim.Core;
using Veyra.Config;
using Property = Veyra.Config.ConfigEnum.WeaponPropertyType;

namespace Veyra.World.Combat;

/// <summary>
/// Fires a gun. Other components press the trigger and set the target; the shot leaves after the arms have moved the muzzle into place.
/// </summary>
public sealed class GunComp
{
    /// <summary>Smallest rate of fire, in shots per second.</summary>
    const float SlowestShots = 0.2f;

    /// <summary>Rate of fire of guns without a value, in shots per second.</summary>
    const float UsualShots = 4;

    /// <summary>Distance in metres ahead of the shooter beyond which the player's bullets follow the line of sight.</summary>
    const float Joins = 4;

    /// <summary>Height in metres to which a crouching player can raise the gun.</summary>
    const float Raised = 1.3f;

    static readonly Gun standard = new() { fireModes = [ConfigEnum.FireMode.Single], specialEffectGroup = 1 };

    static bool isPrepared;

    readonly RemoteWeapon gun;
    readonly bool isOwn;
    int fireMode, due, burst;
    bool hasFiredThisTime;
    SpecialEffectGroup? effects;

    /// <summary>Alternative muzzle flames that sometimes replace the usual one.</summary>
    string[] flames = [];
    double lastFireTime = double.NegativeInfinity;

    public GunComp(RemoteWeapon gun)
    {
        this.gun = gun;
        isOwn = gun.Owner.EntityType == EntityType.Player;
        CfgInfo = ConfigLoader.GunMap.GetValueOrDefault(gun.CfgId) ?? standard;
        Feature = ConfigLoader.GunFeatureMap.GetValueOrDefault(gun.CfgId);
        Magazine = new TraditionalMagazineComp(gun);
        BulletDiffusionComp = new BulletDiffusionComp(gun);
        RecoilComp = isOwn ? new GunRecoilComp(gun) : null;
    }

    /// <summary>Called after each shot.</summary>
    public event Action? onFireEvent;

    public Gun CfgInfo { get; }

    public GunFeature? Feature { get; }

    public TraditionalMagazineComp Magazine { get; }

    public BulletDiffusionComp BulletDiffusionComp { get; }

    public GunRecoilComp? RecoilComp { get; }

    public bool TriggerHold { get; private set; }

    public bool IsAiming { get; private set; }

    /// <summary>True while the player looks through a scope.</summary>
    public bool IsInAdsMode => IsAiming && AdsId > 0;

    /// <summary>Table row of the mounted scope; 0 if there is none.</summary>
    public int AdsId => (int)(ConfigLoader.GunAppendixMap
        .GetValueOrDefault(gun.WeaponAccessory.Of(ConfigEnum.GunAppendixPartType.Scope))?.function
        .GetValueOrDefault((int)Property.Ads) ?? 0);

    public Vector3 RaycastDestinationPos { get; set; }

    /// <summary>True with a silencer: the flame is invisible and the shot is quiet.</summary>
    bool IsQuiet => gun.Attribute.GetValue(Property.HideFlame) > 0;

    /// <summary>Seconds since the last shot.</summary>
    public double SinceShot => Time.Now - lastFireTime;

    public float MaxDistance => gun.Attribute.GetValue(Property.Range, 100);

    public ConfigEnum.FireMode FireMode => CfgInfo.fireModes.Count == 0 ? ConfigEnum.FireMode.Single : CfgInfo.fireModes[fireMode];

    /// <summary>Seconds between two shots, or between two bursts.</summary>
    float FireInterval => FireMode == ConfigEnum.FireMode.MultiShot && Feature is { multipleInputInterval: > 0 and var pause } ? pause
        : 1 / Math.Max(gun.Attribute.GetValue(Property.AttackSpeed, UsualShots), SlowestShots);

    public Vector3 MuzzlePosition => (gun.WeaponAccessory.Find("ShootEffect") ?? gun.Model ?? gun.Owner.Transform).Position;

    public void PressTrigger() => TriggerHold = true;

    public void ReleaseTrigger()
    {
        TriggerHold = hasFiredThisTime = false;
        Magazine.OnReleaseTrigger();
    }

    public void Aim()
    {
        if (!IsAiming && isOwn && gun.Model is { } model)
            AudioManager.PlayAimSound(gun.CfgId, model.Object);
        IsAiming = true;
    }

    public void ExitAim() => IsAiming = false;

    /// <summary>Releases the trigger and stops aiming.</summary>
    public void LetGo()
    {
        ReleaseTrigger();
        ExitAim();
        due = burst = 0;
        RecoilComp?.Stop();
    }

    public void SwitchFireMode()
    {
        if (CfgInfo.fireModes.Count > 1)
            fireMode = (fireMode + 1) % CfgInfo.fireModes.Count;
    }

    /// <summary>Queues shots of another character, as the server reports them.</summary>
    public void Fire(int shots) => due = Math.Min(due + shots, 10);

    /// <summary>Fires the shot that is due. Called each frame after the arms have been posed.</summary>
    public void FireIfDue()
    {
        var since = SinceShot;
        if (!isOwn)
        {
            // Spaces the shots evenly, although reports may arrive in groups.
            if (due > 0 && since >= FireInterval * 0.7f)
            {
                due--;
                OnFire();
            }
            return;
        }
        if (!Magazine.CheckCanFire())
            burst = 0;
        if (burst > 0 && since >= (Feature?.shotInterval ?? 0))
        {
            burst--;
            OnFire();
            return;
        }
        if (!TriggerHold || since < FireInterval || hasFiredThisTime && FireMode != ConfigEnum.FireMode.Continuous)
            return;
        if (!Magazine.CheckCanFire())
        {
            Magazine.OnCannotFireWhenAttack();
            return;
        }
        if (FireMode == ConfigEnum.FireMode.MultiShot)
            burst = Math.Max((Feature?.multipleShotCount ?? 1) - 1, 0);
        OnFire();
        hasFiredThisTime = true;
    }

    /// <summary>Preloads the effects of shots, so that the first shot isn't delayed.</summary>
    internal void Prepare()
    {
        if (isPrepared || !ObjectPoolUtility.IsInstanced || EffectsOfShots() is not { } effects)
            return;
        isPrepared = true;
        foreach (var (path, count) in new[] { (Bullet.PathOf(effects.bullet), 16), (effects.basicMuzzleFlame, 4), (effects.throwShell, 8) })
            ObjectPoolUtility.Instance.PrewarmGameObject(path, count, isIgnoreClear: true).Forget();
        BulletHits.Prepare();
    }

    internal void Tick(float deltaTime)
    {
        Magazine.Update();
        BulletDiffusionComp.Update(deltaTime);
        RecoilComp?.Update(deltaTime);
    }

    void OnFire()
    {
        lastFireTime = Time.Now;
        var muzzle = MuzzlePosition;
        var way = RaycastDestinationPos - muzzle;
        var aimed = way.LengthSquared() < 1e-6f ? gun.Owner.Transform.Forward : Vector3.Normalize(way);
        // The player's bullets follow the line of sight from a few metres ahead on, so that the player can aim ahead of moving targets.
        var sight = isOwn && Vector3.Distance(CrossHairTarget.Sight.From, RaycastDestinationPos) > Joins
            ? CrossHairTarget.Sight : default((Vector3 From, Vector3 Ahead)?);
        var start = sight is { } view ? OverCover(muzzle, view.From + view.Ahead * Joins) : muzzle;
        var direction = BulletDiffusionComp.Diffusion(sight?.Ahead ?? aimed);
        Fire(direction);
        // The other pellets of a shotgun spread around the first.
        for (var pellet = 1; pellet < (Feature?.scatterCount ?? 1); pellet++)
        {
            var away = MathF.Sqrt(Rand.EvaluateFloat()) * Feature!.scatterAngle * Angles.ToRadians;
            Fire(BulletDiffusionComp.Turned(direction, away, Rand.EvaluateFloat() * MathF.Tau));
        }
        Show(muzzle, aimed);
        if (isOwn)
        {
            Magazine.FireOnce();
            RecoilComp!.ActiveRecoil();
            EventManager.SendEvent(CombatEvents.FireBullet);
            if (!IsQuiet && !BottleRow.IsMeant(muzzle, aimed))
            {
                ShotFright.Startle(muzzle);
                if (!MonsterGunFightComp.IsArmedNear(muzzle))
                    MetrovaEvent.SendEvent(CityEvents.FireState, true, aimed);
            }
        }
        else if (!IsQuiet)
            DefaultWorldUtils.DefaultWorld?.System<CitySim.Crowd.Fear.AreaTriggerSystem>().HearShot(muzzle);
        onFireEvent?.Invoke();

        void Fire(Vector3 direction) => Bullet.Fire(gun, start, direction, sight?.From + direction * Joins, EffectsOfShots()?.bullet ?? 1);
    }

    /// <summary>
    /// Returns the muzzle's position. If the muzzle is behind a cover that the player can see over, the position is raised above the cover.
    /// </summary>
    Vector3 OverCover(Vector3 muzzle, Vector3 to)
    {
        var raised = muzzle with { Y = gun.Owner.Transform.Position.Y + Raised };
        return muzzle.Y < raised.Y && IsBlocked(muzzle) && !IsBlocked(raised) ? raised : muzzle;

        bool IsBlocked(Vector3 from) => LineOfFire.Find(from, to, gun.Owner, out var met) && met.Surface != null;
    }

    void Show(Vector3 muzzle, Vector3 direction)
    {
        if (gun.Model is not { } model)
            return;
        if (IsQuiet)
            AudioManager.Play3DAudioAt("Weapon_Quiet", model.Object);
        else
            AudioManager.PlayFireSoundSingleShot(gun.CfgId, model.Object);
        if (EffectsOfShots() is not { } effects)
            return;
        if (!IsInAdsMode && !IsQuiet)
            Play(flames.Length > 0 && Rand.EvaluateFloat() < 0.5f ? flames[(int)(Rand.EvaluateFloat() * flames.Length) % flames.Length]
                : effects.basicMuzzleFlame,
                muzzle, direction);
        Play(effects.muzzleSmoke, muzzle, direction);
        if (gun.WeaponAccessory.Find("ShellEjection") is { } shells)
            Play(effects.throwShell, shells.Position, Vector3.Normalize(shells.Right + Vector3.UnitY));

        static void Play(string path, Vector3 place, Vector3 way)
        {
            if (!string.IsNullOrEmpty(path))
                EffectManager.PlayWithAutoFree(path, position: place, rotation: Angles.Looking(way, Vector3.UnitY), limitNum: 20).Forget();
        }
    }

    SpecialEffectGroup? EffectsOfShots()
    {
        var id = (int)gun.Attribute.GetValue(Property.EffectGroupId, CfgInfo.specialEffectGroup);
        var group = ConfigLoader.SpecialEffectGroupMap.GetValueOrDefault(id)
            ?? ConfigLoader.SpecialEffectGroupMap.GetValueOrDefault(1);
        if (group != effects)
            (effects, flames) = (group, group?.randomMuzzleFlame?.Split('|', StringSplitOptions.RemoveEmptyEntries) ?? []);
        return group;
    }
}
