using Engine.Input;
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Controls;

/// The middle of the screen. While he has a gun in his hand, arms show how far the next bullet may stray; they are red over whom he can
/// hurt. Marks answer each hit, and tell of whom he has beaten, with whatever it was.
public sealed class CrosshairWidget : UIWidget<CrosshairWidgetView>
{
    /// Seconds for which a mark is seen.
    const float HitTime = 0.12f, KillTime = 0.4f;

    /// Of the screen's 1,080 lines: half of them, and how far the arms are from the middle at rest.
    const float HalfHeight = 540, Rest = 12;

    static readonly Color white = ColorEx.FromHex("#FFFFFFCC"), red = ColorEx.FromHex("#FF5C4DCC");

    readonly EventListener listener = new() { IsListening = false };
    readonly StartAimReq aimReq = new();
    float gap = -1, hitLeft, killLeft;
    bool? isRed, isReady;
    bool assists;
    ulong lastAimingEntity;

    /// With which he aims; null for none.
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
        View.scopeCrosshairGroup.Style.Display = Display.None;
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
        TellTarget(player, CrossHairTarget.IsOverEnemy ? CrossHairTarget.Target?.NetId ?? 0 : 0);
    }

    /// A stick and a thumb turn the view more slowly at whom he can hurt. A mouse needs no help.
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

    /// As wide as the cone of the next shot is on the screen.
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

    void TellTarget(PlayerController player, ulong target)
    {
        if (target == lastAimingEntity)
            return;
        (aimReq.SelfEntity, aimReq.TargetEntity) = (player.NetId, lastAimingEntity = target);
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

    /// Through a scope he sees nothing but what it shows.
    void OnSights(bool isAds)
    {
        ZoomScopePanel.AdsId = CameraControlBridge.AdsId;
        (isAds ? UIManager.Open<ZoomScopePanel>() : UIManager.Close(PanelEnum.ZoomScope)).Forget();
        View.defaultCrosshairGroup.Style.Display = isAds ? Display.None : Display.Flex;
    }
}
