using Engine.Input;
using Veyra.Play.Matches;
using Veyra.Play.Tips;
using Veyra.Protocol;
using Veyra.Server.World;
using Veyra.World.Cameras;
using Veyra.World.Shops;
using static Veyra.Base.Interface.UIEnum;

namespace FlowTests;

/// <summary>
/// Interrupts a player, on foot and in each kind of vehicle, while everything is open that can be: all screens, two shops, the phone, a
/// question and an offer. Afterwards he can walk, look around and open a screen.
/// </summary>
/// <param name="screens">Names of the screens to open.</param>
/// <param name="always">Panels that are always open, such as the HUD.</param>
sealed class Interruptions(PlayedGame game, NearServer server, string[] screens, HashSet<PanelEnum> always)
{
    const int Market = 33, Car = 3, Boat = 11, Helicopter = 13, Race = 11;

    /// <summary>Height in metres above the ground at which a helicopter counts as flying.</summary>
    const float Airborne = 12;

    /// <summary>A report that the player hasn't finished.</summary>
    const string Half = "The bench by the";

    static readonly string[] things = ["VendingMachine", "MarketShelf"];

    /// <summary>Screens that don't depend on the player's place, so that they stay open when he is moved.</summary>
    static readonly PanelEnum[] placeless =
        [PanelEnum.Map, PanelEnum.Inventory, PanelEnum.Mail, PanelEnum.Social, PanelEnum.PoseWheel, PanelEnum.SettingsPopUp];

    /// <summary>Screens of an object, which close when the player is moved away from it.</summary>
    static readonly PanelEnum[] placed =
        [PanelEnum.Manufacture, PanelEnum.UnlockLoot, PanelEnum.PropertyStore, PanelEnum.PlaceTreasure, PanelEnum.LootLocker];

    string row = "";

    static PlayerController Player => PlayerManager.Controller!;

    static bool IsThere => Player.Alive()?.Data?.BaseStatus is { IsDead: false } && PlayedGame.IsPlaying && NetManager.IsConnected
        && !NetManager.isDisconnected && !NetManager.isSwitchingUniverse && !TeleportToPointManager.IsTeleporting()
        && LaunchManager.GetCurrentState() is not SwitchScene && !UIManager.IsOpen(PanelEnum.LoadingNew);

    static bool IsFree => InputManager.PlayerControls.PlayerMovement.Movement.IsEnabled && InputManager.CanCameraInput
        && !CursorManager.CursorVisible && !PedManager.IsRootHidden && CameraManager.CurrentMode == CameraMode.ThirdPerson
        && MuiPhoneTool.IsAway && MuiPadTool.IsAway && !InputManager.CurrentModeNames.Contains(nameof(LittlePopMode))
        && PlayedGame.IsPlayerSeen;

    static MTextField? Report =>
        UIManager.TryGetPanel<FeedbackPanel>(PanelEnum.Feedback, out var form) ? form!.View.descriptionTextField : null;

    IEnumerable<UIPanel> Opened =>
        WaysOut.All().Where(panel => !always.Contains(panel.Name) && panel.info.layer is UILayer.Full or UILayer.Pop);

    internal void TryAll()
    {
        (string Name, Action Begin)[] places =
        [
            ("on foot", GoShopping), ("at the wheel", () => Board(Car, "Plane")), ("in a boat", () => Board(Boat, "Boat")),
            ("in the air", () => Board(Helicopter, "Plane")),
        ];
        (string Name, Action Happen, Func<UIPanel, bool> MayStay)[] events =
        [
            ("arrest", Arrest, IsMenu), ("death", Die, IsMenu), ("teleport", Move, static _ => true),
            ("minimised window", () => Minimise(seconds: 1), static _ => true),
            ("long outage", () => Minimise(seconds: 31), static panel => !IsShop(panel)), ("match", JoinMatch, static _ => false),
        ];
        foreach (var (place, begin) in places)
            foreach (var (name, happen, mayStay) in events)
            {
                // A long outage only closes shops, which nobody visits in a vehicle.
                if (name == "long outage" && place != "on foot")
                    continue;
                row = $"{name} {place}";
                begin();
                OpenEverything();
                var hadShop = Opened.Any(IsShop);
                happen();
                PassUntil(() => IsThere && Opened.All(mayStay));
                if (name is "teleport" or "minimised window" or "long outage")
                    Until(() => Array.TrueForAll(placeless, UIManager.IsOpen) && MuiPhoneTool.IsOpen == (place == "on foot")
                        && Report?.Value == Half);
                if (name == "teleport")
                    Until(() => !Array.Exists(placed, UIManager.IsOpen));
                if (name == "minimised window")
                    Assert.Equal(hadShop, Opened.Any(IsShop));
                // Whatever is still open has its keys and the cursor.
                var isAnythingOpen = Opened.Any() || PopupManager.IsAnyPopupShowing;
                Until(() => CursorManager.CursorVisible == isAnythingOpen
                    && InputManager.PlayerControls.PlayerMovement.Movement.IsEnabled != isAnythingOpen);
                CloseEverything();
                TryKeys();
            }

        static bool IsMenu(UIPanel panel) => panel.info.layer == UILayer.Pop;

        static bool IsShop(UIPanel panel) => panel is VendingMachinePanel or SupplyStorePanel;
    }

    /// <summary>Waits with long frames, since an arrest or a death takes many seconds.</summary>
    void PassUntil(Func<bool> isTrue) => Until(() =>
    {
        game.Sleep(seconds: 0.1);
        return isTrue();
    });

    void Until(Func<bool> isTrue) => game.RestUntil(isTrue, () => $"{row}: {WaysOut.Hold}. Open: {string.Join(' ', Opened)}");

    /// <summary>Moves the player behind the loading screen.</summary>
    void Bring(Vector3 place)
    {
        server.Teleport(place);
        Until(static () => UIManager.IsOpen(PanelEnum.LoadingNew));
    }

    void GoShopping()
    {
        Bring(server.FindShop(Market));
        var served = things.Select(thing => server.Find(thing).Entity).ToArray();
        Until(() => IsThere && served.All(NetObjectManager.Objects.ContainsKey));
        foreach (var thing in served)
            EventManager.SendEvent(StoreEvents.UseShopThing, NetObjectManager.Objects[thing]);
        MuiPhoneTool.TryOpenPhone().Forget();
    }

    void Board(int kind, string place)
    {
        server.Meet(1, static (_, citizen) => citizen.Vitals.IsInvincible = true);
        var vehicle = game.Board(server, kind, place, rest: 0.5);
        if (kind == Helicopter)
            vehicle.Transform.Position += Vector3.UnitY * Airborne;
    }

    void OpenEverything()
    {
        // The result of a loot run stays open after a death.
        foreach (var screen in screens.Except([nameof(PanelEnum.GameResult)]))
            UIManager.OpenPanel(screen);
        PopupManager.Show(new PopupInfoConfirm("Is it?", PopupManager.Hide, PopupManager.Hide));
        Until(static () => Report != null);
        Report!.Value = Half;
        MuiUtil.ShowLittlePopConfirm(new LittlePopInfo { title = "An offer", validTimeStamp = DayTimeManager.GetServerTimeSeconds() + 99 });
        game.Run(0.5);
    }

    void Arrest()
    {
        server.Meet(1, static (_, citizen) =>
            citizen.Tell(static update => update.Status = new() { IsArrested = true }));
        PlayerManager.PlayerArrestFsm.Start();
        PassUntil(static () => !InputManager.CurrentModeNames.Contains(nameof(ArrestMode))
            && CameraManager.CurrentMode == CameraMode.ThirdPerson);
    }

    void Die()
    {
        server.Meet(1, static (_, citizen) => citizen.Vitals.IsInvincible = false);
        server.Kill();
        Until(static () => Player.FsmComp.CurrentState is DeadState);
    }

    /// <summary>Minimises the window, which closes the connection.</summary>
    void Minimise(double seconds)
    {
        ManagerCenter.CreateInstance().ApplicationPause(true);
        NetManager.disconnectTime -= TimeSpan.FromSeconds(seconds);
        game.Run(0.2);
        ManagerCenter.CreateInstance().ApplicationPause(false);
        Until(static () => UIManager.IsOpen(PanelEnum.Reconnect));
    }

    void Move() => Bring(Player.Transform.Position + Vector3.UnitX);

    /// <summary>Looks for a race. The server then brings the player into its hall.</summary>
    void JoinMatch()
    {
        StoreManager.MatchInfo.Op.Start(Race, takesOthers: true).Forget();
        Until(static () => SceneManager.UniverseType == SceneTypeEnumProto.Match);
    }

    void CloseEverything() => Until(() =>
    {
        WaysOut.TakeBack(Opened);
        return !Opened.Any() && MuiPhoneTool.IsAway && !InputManager.CurrentModeNames.Contains(nameof(LittlePopMode));
    });

    /// <summary>Walks, looks around and opens the map. A player in a vehicle loses it first; one in a hall goes home.</summary>
    void TryKeys()
    {
        if (Stroller.Vehicle is { NetId: var entity })
            server.Meet(1, (_, citizen) =>
                citizen.Scene.Entities.Remove(citizen.Scene.Entities.Find<Veyra.Server.World.Vehicle>(entity)!));
        Until(static () => Player.FsmComp.CurrentState is MoveState or SwimmingState && IsFree);
        var (place, yaw) = (Player.Transform.Position, TPSCameraController.Instance.Yaw);
        Marksman.Press(Key.W, true);
        Until(() =>
        {
            Devices.Feed(new InputEvent(InputKind.PointerMove) { Amount = new(9, 0) });
            return Vector3.Distance(place, Player.Transform.Position) > 0.5f && MathF.Abs(TPSCameraController.Instance.Yaw - yaw) > 5;
        });
        Marksman.Press(Key.W, false);
        game.Click(Key.M);
        Until(static () => UIManager.IsOpen(PanelEnum.Map));
        game.Click(Key.Escape);
        Until(static () => !UIManager.IsOpen(PanelEnum.Map));
        if (SceneManager.UniverseType == SceneTypeEnumProto.City)
            return;
        NetCmd.StartEnterCity(new EnterCityReq());
        Until(static () => SceneManager.UniverseType == SceneTypeEnumProto.City && IsThere);
    }
}
