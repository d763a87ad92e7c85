using Engine.Input;
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Controls;

/// <summary>
/// The crosshair. While the player holds a gun, its arms show how far the next bullet may stray, and turn red over an enemy. It also marks
/// each hit and each kill.
/// </summary>
public sealed class CrosshairWidget : UIWidget<CrosshairWidgetView>
{
    /// <summary>Seconds for which a hit is marked.</summary>
    const float HitTime = 0.12f;

    /// <summary>Seconds for which a kill is marked.</summary>
    const float KillTime = 0.4f;

    /// <summary>Half the height of the screen, in pixels of the interface.</summary>
    const float HalfHeight = 540;

    /// <summary>Distance between the centre and the arms when their offset is zero, in pixels of the interface.</summary>
    const float Rest = 12;

    static readonly Color white = ColorEx.FromHex("#FFFFFFCC"), red = ColorEx.FromHex("#FF5C4DCC");

    readonly EventListener listener = new() { IsListening = false };
    readonly StartAimReq aimReq = new();
    float gap = -1, hitLeft, killLeft;
    bool? isRed, isReady;
    bool assists;
    ulong lastAimingEntity;

    /// <summary>The gun that the player aims with; null if there is none.</summary>
    public RemoteWeapon? Gun { get; set; }

    public CrosshairWidget()
    {
        listener.Listen(CombatEvents.HitOthers, OnHit);
        listener.Listen(EntityEvents.EKilled, OnKilled);
        listener.Listen(CameraEvents.ToggleAdsModeAim, OnSights);
    }

    protected override Task OnCreate()
    {
        listener.IsListening = true;
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        View.scopeCrosshairGroup.IsShown = false;
        View.defaultGroup.Style.Opacity = View.hitGroup.Style.Opacity = View.killGroup.Style.Opacity = 0;
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        listener.IsListening = false;
        Assist(false);
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (Gun != null && PlayerManager.Controller.Alive() is { } player)
            Aim(player, Gun);
        else if (isReady != null)
        {
            View.defaultGroup.Style.Opacity = 0;
            isReady = null;
            Assist(false);
            TellTarget(0);
        }
        Fade(View.hitGroup, ref hitLeft, deltaTime);
        Fade(View.killGroup, ref killLeft, deltaTime);
    }

    void Aim(PlayerController player, RemoteWeapon gun)
    {
        Open(gun.Gun.BulletDiffusionComp.Degrees);
        if (isReady != player.GunFightComp.IsFighting)
            View.defaultGroup.Style.Opacity = (isReady = player.GunFightComp.IsFighting) == true ? 1 : 0.45f;
        if (isRed != CrossHairTarget.IsOverEnemy)
        {
            isRed = CrossHairTarget.IsOverEnemy;
            foreach (var part in (Element[])[View.upGroup, View.downGroup, View.leftGroup, View.rightGroup, View.centerGroup])
                part.Style.BackgroundColor = isRed == true ? red : white;
        }
        Assist((Devices.PadInHand != null || Define.platformType != EPlatformType.Standalone) && CrossHairTarget.IsNearEnemy);
        TellTarget(player.GunFightComp.IsFighting && CrossHairTarget.IsOverEnemy ? CrossHairTarget.Target?.NetId ?? 0 : 0);
    }

    /// <summary>Slows down the view near an enemy for players with a gamepad or a touch screen.</summary>
    void Assist(bool isWanted)
    {
        if (assists != isWanted)
            EventManager.SendEvent(CameraEvents.SwitchAimAssist, assists = isWanted);
    }

    static void Fade(Element mark, ref float left, float deltaTime)
    {
        if (left <= 0)
            return;
        left -= deltaTime;
        mark.Style.Opacity = left > 0 ? 1 : 0;
    }

    /// <summary>Moves the arms apart until they are as wide as the cone in which the next shot can go.</summary>
    void Open(float degrees)
    {
        var half = HalfHeight * MathF.Tan(degrees * Angles.ToRadians) / MathF.Tan(CrossHairTarget.FieldOfView / 2 * Angles.ToRadians);
        var wanted = MathF.Max(half, 7) - Rest;
        if (MathF.Abs(wanted - gap) < 0.5f)
            return;
        gap = wanted;
        View.upGroup.Style.Translate = new Length2(0, -gap);
        View.downGroup.Style.Translate = new Length2(0, gap);
        View.leftGroup.Style.Translate = new Length2(-gap, 0);
        View.rightGroup.Style.Translate = new Length2(gap, 0);
    }

    /// <summary>Tells the server at whom the raised gun points; 0 for nobody.</summary>
    void TellTarget(ulong target)
    {
        if (target == lastAimingEntity)
            return;
        (aimReq.SelfEntity, aimReq.TargetEntity) = (DataManager.PlayerEntityId, lastAimingEntity = target);
        NetCmd.StartAim(aimReq);
    }

    void OnHit(BodyPartType part)
    {
        hitLeft = HitTime;
        View.hitGroup.Style.Opacity = 1;
        AudioManager.Play2DAudio(part == BodyPartType.Head ? "Weapon_HitHead" : "Weapon_Hit");
    }

    void OnKilled(KillInfo kill)
    {
        killLeft = KillTime;
        View.killGroup.Style.Opacity = 1;
        AudioManager.Play2DAudio("Weapon_Beaten");
        MuiTool.EffectTool?.ShowKillEffect();
    }

    /// <summary>Hides the crosshair while the player looks through a scope.</summary>
    void OnSights(bool isAds)
    {
        ZoomScopePanel.AdsId = CameraControlBridge.AdsId;
        (isAds ? UIManager.Open<ZoomScopePanel>() : UIManager.Close(PanelEnum.ZoomScope)).Forget();
        View.defaultCrosshairGroup.IsShown = !isAds;
    }
}
