using System.Numerics;
using Veyra.Config;

namespace Veyra.Play.Tips;

/// <summary>
/// Shows new players one hint at a time: how to move, get into a car, drive, get out and walk into a ring in a park. After the first
/// mission, more hints explain where to find work and that the player owns a car. Hints wait while something else needs the player's
/// attention.
/// </summary>
public sealed class NoviceManager : BaseManager<NoviceManager>
{
    public const float ParkRange = 80, HaloRadius = 7;

    internal const string TipId = "Novice";

    /// <summary>Seconds after a mission before the next hint, so that its result and the last words can be read.</summary>
    const double AfterWork = 15;

    /// <summary>
    /// Seconds for which the player must be free before a hint returns, so that it doesn't flash up between two screens.
    /// </summary>
    const double Breath = 1;

    const string Halo = "Effect/Perfab/Lightcircle/fx_Korvel_CircleTriggerArea_Yellow.prefab";

    static readonly string[] parks = ["#椴树公园"];

    bool isHeldBack;

    /// <summary>Whether the player has found more work after a mission, before the hint about it was due.</summary>
    bool hasSeenWork;

    double busyUntil;
    Engine.SceneObject? halo;

    public static NoviceProgress NoviceProgress { get; private set; } = new();

    public static INoviceTipEvent? CurrentTipEvent { get; private set; }

    /// <summary>Position of the ring in the park nearest to the player's arrival; null if there is no park.</summary>
    public static Vector3? ParkHaloPos { get; private set; }

    internal static bool IsInCar =>
        PlayerManager.Controller is { } player && (player.IsDrivingCarAsDriver || player.IsDrivingCarAsPassenger);

    /// <summary>
    /// Starts with the given hint, unless the player has already completed the first one. Called when the player enters the city.
    /// </summary>
    public static void TriggerTipEvent<T>() where T : INoviceTipEvent, new()
    {
        if (!IsInstanced)
            return;
        NoviceProgress = NoviceProgress.Load();
        if (!NoviceProgress.CharacterMoveTip)
            Begin(new T());
    }

    public static void ResetNoviceProgress() => NoviceProgress.Save(NoviceProgress = new());

    /// <summary>
    /// Shows a hint with a key. Does nothing while hints are held back, nor on touch screens, where the buttons explain themselves.
    /// </summary>
    internal static void Show(string before, string after, string key)
    {
        if (Define.platformType == EPlatformType.Standalone && p_instance is { isHeldBack: false })
            MuiUtil.ShowCommonTips(new KeyTipInfo
                { TipId = TipId, tip1 = before, tip2 = after, keyList = [new(KeyGuideType.Letter, KeyCaps.Of(key))] });
    }

    internal static bool IsNearHalo(float reach) => ParkHaloPos is { } place && PlayerManager.PlayerTransform is { } player
        && Vector3.DistanceSquared(player.Position, place) < reach * reach;

    internal static void ShowHalo()
    {
        if (p_instance is { halo: null } && ParkHaloPos is { } place)
            Place().Forget();

        async Task Place()
        {
            var size = new Vector3(HaloRadius / 2, 1, HaloRadius / 2);
            var made = await LoaderManager.InstantiateAsync(Halo, place, Quaternion.Identity, size, null);
            if (p_instance is { halo: null } && CurrentTipEvent is EnterParkHaloTip)
                p_instance.halo = made;
            else
                made?.Destroy();
        }
    }

    internal static void HideHalo()
    {
        p_instance?.halo.Alive()?.Destroy();
        p_instance?.halo = null;
    }

    /// <summary>True on foot in the city, some time after the first mission that the player has done.</summary>
    static bool IsWorkOver => !NoviceProgress.WorkTip && MissionManager.WonAt is { } won && Time.Now - won > AfterWork
        && MissionManager.curMissionCfg == null && !IsInCar && SceneManager.UniverseType == Protocol.SceneTypeEnumProto.City;

    protected override Task OnInit()
    {
        Listen(PlayerEvents.PlayerSpawned, static () => FindPark());
        Listen(PlayerEvents.PlayerDespawn, static () =>
        {
            CurrentTipEvent = null;
            HideHalo();
        });
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!PlayerManager.IsPlayerSpawned || DataManager.Player is not { } player)
            return;
        var isFighting = PlayerManager.Controller?.GunFightComp.HeldGun != null || player.WantedStatusData is { WantedStatusLevel: > 0 };
        var isListening = CutSceneManager.IsPlaying || MissionDialogueManager.IsPlay;
        var isReading = UIManager.HasFullScreen() || CursorManager.CursorVisible || MuiPhoneTool.IsOpen;
        var isHeld = !IsInCar && !InputManager.PlayerControls.PlayerMovement.Movement.IsEnabled;
        // Other keys are shown while the player sits, hides or carries something.
        var isOccupied = Hud.HudBottomBarWidget.IsStay(PlayerManager.Controller?.FsmComp.CurrentState);
        var isChoosing = UIManager.TryGetPanel<Offers.InteractionHintPCPanel>(PanelEnum.InteractionHintPC, out var offers)
            && offers!.HasItems;
        // A mission or job that has begun leads elsewhere than to the ring.
        var isWorking = CurrentTipEvent is EnterParkHaloTip && WorldMissionManager.IsInWorldMission;
        var isBusy = isFighting || isListening || isReading || isHeld || isOccupied || isChoosing || isWorking;
        if (isBusy)
            busyUntil = Time.Now + Breath;
        if (Time.Now < busyUntil != isHeldBack)
        {
            isHeldBack = !isHeldBack;
            if (isHeldBack)
                MuiUtil.HideCommonTips(TipId);
            // The hint may have become pointless in the meantime, for example because the player was arrested and has lost the car.
            else if (CurrentTipEvent?.Update(0) == false)
                CurrentTipEvent.OnStart(NoviceProgress);
        }
        if (CurrentTipEvent is { IsFollowed: true } followed)
            End(followed);
        hasSeenWork |= MissionManager.WonAt != null && WorkTip.IsWorkShown;
        if (isBusy)
            return;
        if (CurrentTipEvent is (null or EnterParkHaloTip) && IsWorkOver)
        {
            if (hasSeenWork)
                End(new WorkTip());
            else
                Begin(new WorkTip());
        }
        else if (CurrentTipEvent == null)
            FindOccasion();
        else if (CurrentTipEvent.Update(deltaTime))
            End(CurrentTipEvent);
    }

    protected override void OnShutdown() => CurrentTipEvent = null;

    static void FindOccasion()
    {
        if (!IsInCar)
            return;
        if (!NoviceProgress.StartDriveTip && PlayerManager.Controller is { IsDrivingCarAsDriver: true })
            Begin(new StartDriveTip());
        // During a race the player shouldn't get out.
        else if (!NoviceProgress.GetOffCarTip && SceneManager.UniverseType == Protocol.SceneTypeEnumProto.City && IsNearHalo(ParkRange))
            Begin(new GetOffCarTip());
    }

    /// <summary>Begins a hint. While hints are held back, it starts when they return.</summary>
    static void Begin(INoviceTipEvent tip)
    {
        CurrentTipEvent = tip;
        if (p_instance is { isHeldBack: false })
            tip.OnStart(NoviceProgress);
    }

    static void End(INoviceTipEvent tip)
    {
        MuiUtil.HideCommonTips(TipId);
        CurrentTipEvent = null;
        var next = tip.OnEnd(NoviceProgress);
        NoviceProgress.Save(NoviceProgress);
        if (next != null)
            Begin(next);
    }

    static void FindPark()
    {
        if (PlayerManager.PlayerTransform is { } player)
            ParkHaloPos = ConfigLoader.StaticLocationMap.Values.Where(static place => parks.Contains(place.name))
                .OrderBy(place => Vector3.DistanceSquared(place.position, player.Position)).Select(static place => (Vector3?)place.position)
                .FirstOrDefault();
    }
}
