/*
 * Plays a whole session with a gamepad, from the terms on the title screen through the city and
 * back to the title. The one test calls its steps in a fixed order, and they share the server, the
 * game and the pad. Each step in the city ends with the player free to act, which the next one
 * takes for granted, and some need more: the pear dropped beside the car is the one picked up
 * earlier. A step presses buttons or pushes sticks, waits for a state of the game, and often runs
 * it a little longer so that a screen can settle before the next press.
 */
using Engine.Assets;
using Engine.Input;
using Engine.Interface;

namespace FlowTests;

/// <summary>A player without keys and mouse.</summary>
public sealed class PadTests : IDisposable
{
    /// <summary>
    /// The first three are ids of items, used both for the bag and, as AssetFlag, for things on the
    /// ground. OutfitStore is looked up on the server, and Film is played by CutSceneManager.
    /// </summary>
    const int SubmachineGun = 2002, Pear = 201, Lemonade = 202, OutfitStore = 3, Film = 1;

    readonly NearServer server = new();
    readonly PlayedGame game;
    readonly Gamepad pad;

    /// <summary>
    /// The server's field is initialized before this body runs, so its address is known. The
    /// address has to be set before the game is made, and the pad needs the game.
    /// </summary>
    public PadTests()
    {
        PlatformService.Address = server.Address;
        game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        pad = new Gamepad(game);
    }

    /// <summary>
    /// Looked up at each use, so the steps don't hold on to a controller that has been replaced. It
    /// may only be used once the player is in the city.
    /// </summary>
    static PlayerController Player => PlayerManager.Controller!;

    static StoreBackpackData Bag => StoreManager.Backpack.Data;

    public void Dispose() => server.Dispose();

    /// <summary>Goes from the title into the city, does there what a player does in an evening, and leaves again.</summary>
    [Fact]
    public void The_game_can_be_played_with_a_gamepad_alone()
    {
        // Comes before the first screen, so that the terms can already be read with the pad.
        pad.Connect();
        ReadTheTerms();
        GoOnUntil(() => PlayedGame.IsPlaying && !InputManager.IsOff, PadButton.South);
        ReadTheSigns();
        WalkAndJump();
        TakeAGun();
        SkipAFilm();
        AnswerQuestions();
        PickUpTheSecondFind();
        UseTheMap();
        UseThePhone();
        UseTheMenu();
        ChangeSeats();
        BuyClothes();
        TipTheDancer();
        Leave();
    }

    void ReadTheTerms()
    {
        game.RestUntil(static () => PlayedGame.IsSeen("btn-agree"));
        game.Run(seconds: 0.5);
        // Several lists may be shown at once. The last visible one is taken as the terms.
        var terms = Roots.Shown.SelectMany(static root => root.Walk()).OfType<ScrollView>().Last(static list => PlayedGame.IsSeen(list));
        pad.Push(PadAxis.RightY, 1);
        game.Run(seconds: 3);
        // A stick keeps its value until it is pushed again, so each push needs its way back to 0.
        pad.Push(PadAxis.RightY, 0);
        // The list is at its end when offset and visible height add up to the content. With a
        // content of 900 and a viewport of 300, the offset must be 600, give or take 1.
        Assert.Equal(terms.ContentContainer.Box.Height, terms.Offset.Y + terms.Viewport.Box.Height, 1f);
        // Terms short enough to fit would pass the check above without any scrolling.
        Assert.True(terms.Offset.Y > 0);
    }

    /// <summary>Hints and texts must name the buttons of the device in use.</summary>
    void ReadTheSigns()
    {
        Assert.Equal("A", LocalizationManager.GetString(KeyCaps.Of("Space")));
        Assert.Contains("press X, and drive it", LocalizationManager.GetString("#Letter_Welcome_Text"));
        // A key makes the keyboard the device in use, and the same two texts must change with it.
        // The pad takes over again with the next step.
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.F9));
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.F9));
        game.Step();
        Assert.Equal("Space", LocalizationManager.GetString(KeyCaps.Of("Space")));
        Assert.Contains("press F, and drive it", LocalizationManager.GetString("#Letter_Welcome_Text"));
    }

    void WalkAndJump()
    {
        var start = Player.Transform.Position;
        pad.Push(PadAxis.LeftY, -1);
        game.Run(seconds: 1);
        pad.Push(PadAxis.LeftY, 0);
        // The player needs time to stop. The distance then shows both that the stick moved him and
        // that letting go ended the walk.
        game.Run(seconds: 1);
        Assert.InRange(Vector3.Distance(start, Player.Transform.Position), 2, 8);
        // Measured only after the walk, since the height of the ground may differ from that at the
        // start.
        var ground = Player.Transform.Position.Y;
        pad.Click(PadButton.South);
        game.RestUntil(() => Player.Transform.Position.Y > ground + 0.3f);
        // He must have landed before the next step begins.
        game.Run(seconds: 2);
    }

    /// <summary>The right stick points at a slot of the wheel, and the south button takes the gun there.</summary>
    void TakeAGun()
    {
        server.Give(SubmachineGun);
        game.RestUntil(static () => Bag.HasItem(SubmachineGun, 1));
        pad.Click(PadButton.DpadLeft);
        game.RestUntil(static () => IsOpen(PanelEnum.HandheldWheel));
        game.Run(seconds: 0.5);
        Assert.True(PlayedGame.IsRead("Choose"), "The wheel doesn't say how to choose.");
        // Together the two axes point up and to the right, at 45 degrees and almost fully, as the
        // length is about 0.99. The stick must still point there when the south button is pressed,
        // so it is released only afterwards.
        pad.Push(PadAxis.RightX, 0.7f);
        pad.Push(PadAxis.RightY, -0.7f);
        game.Run(seconds: 0.2);
        pad.Click(PadButton.South);
        pad.Push(PadAxis.RightX, 0);
        pad.Push(PadAxis.RightY, 0);
        game.RestUntil(static () => Player.WeaponComp.InHandWeapon is RemoteWeapon);
        // Taking the gun leaves the wheel open, so it has to be closed before aiming.
        pad.Click(PadButton.East);
        game.RestUntil(static () => !IsOpen(PanelEnum.HandheldWheel));

        // Held down until the end of this step, because the buttons below are tested for what they
        // do while aiming.
        pad.Push(PadAxis.LeftTrigger, 1);
        game.RestUntil(static () => Player.GunFightComp.Aiming);
        var gun = Player.GunFightComp.HeldGun!.Gun;
        var mode = gun.FireMode;
        pad.Click(PadButton.DpadUp);
        game.Run(seconds: 0.2);
        Assert.NotEqual(mode, gun.FireMode);
        // The same press must not also open the bag.
        Assert.False(IsOpen(PanelEnum.Inventory));
        // Fed as separate down and up, since the check needs the button to be held.
        pad.Feed(InputKind.PadButtonDown, PadButton.LeftStickPress);
        Assert.True(Player.InputComp.IsSprintHeld, "The player can't hold his breath.");
        pad.Feed(InputKind.PadButtonUp, PadButton.LeftStickPress);
        pad.Push(PadAxis.LeftTrigger, 0);
    }

    void SkipAFilm()
    {
        var film = CutSceneManager.Play(Film);
        game.RestUntil(static () => CutSceneManager.IsPlaying && PlayedGame.IsSeen("btn-skip"));
        game.Run(seconds: 0.3);
        pad.Click(PadButton.South);
        game.Run(seconds: 0.3);
        Assert.True(film.IsCompleted, "The film goes on.");
        game.RestUntil(static () => !InputManager.IsOff);
    }

    /// <summary>The north button answers yes when it is pressed, and no when it is held. It does nothing else meanwhile.</summary>
    void AnswerQuestions()
    {
        var (yes, no, uses) = (0, 0, 0);
        var listener = new EventListener();
        // Counts uses of the interact action. Any count above 0 means that an answer also reached
        // the world behind the question.
        listener.ListenInput(InputEventId.Interact_F, () => uses++);
        // A press of 0.1 seconds must count as yes and one of 0.7 as no, so the limit has to lie
        // between them.
        foreach (var seconds in new[] { 0.1, 0.7 })
        {
            // Valid for 25 seconds, so that the question can't run out by itself before it is
            // answered.
            MuiUtil.ShowTeamInvitation(new LittlePopInfo { title = "Bo", validTimeStamp = DayTimeManager.GetServerTimeSeconds() + 25,
                okCallback = () => yes++, cancelCallback = () => no++ });
            game.RestUntil(static () => PlayedGame.IsSeen("btn-accept"));
            game.Run(seconds: 0.3);
            Assert.True(PlayedGame.IsRead("Accept"));
            // The names come in the order of the buttons asked for: decline is held, accept is
            // pressed.
            Assert.Equal(["Hold Y", "Y"], new[] { "btn-decline", "btn-accept" }.Select(static button =>
                LocalizationManager.GetString(Gamepad.Seen(button)!.Walk().OfType<MLabel>().First().Text)));
            pad.Feed(InputKind.PadButtonDown, PadButton.North);
            game.Run(seconds);
            pad.Feed(InputKind.PadButtonUp, PadButton.North);
            game.RestUntil(static () => !PlayedGame.IsSeen("btn-accept"));
        }
        listener.StopListening();
        // If holding also accepted, yes would be 2. If the hold did nothing, the wait for the
        // question to go would already have failed.
        Assert.Equal((1, 1, 0), (yes, no, uses));
    }

    void PickUpTheSecondFind()
    {
        // Each item is awaited in the bag before it is dropped and on the ground before the next
        // one, so that there are two to choose from.
        foreach (var item in new[] { Pear, Lemonade })
        {
            server.Give(item);
            game.RestUntil(() => Bag.HasItem(item, 1));
            StoreManager.Backpack.Op.DropItem(Bag.GetItemByCfgId(item)!.Index, 1, null);
            game.RestUntil(() => Find(item) != null);
        }
        game.RestUntil(static () => PlayedGame.IsSeen("gp-itemtContainer"));
        game.Run(seconds: 0.5);
        // The wheel of the mouse would choose another one.
        var first = Chosen();
        pad.Click(PadButton.DpadRight);
        game.Run(seconds: 0.2);
        var second = Chosen();
        Assert.NotEqual(first, second);
        pad.Click(PadButton.West);
        game.RestUntil(() => Find(second) == null, static () => "The chosen item stays on the ground.");
        // The press must take the chosen item only, not all that lie there.
        Assert.NotNull(Find(first));
        game.Run(seconds: 1);
        pad.Click(PadButton.West);
        game.RestUntil(() => Find(first) == null);

        // Reads the choice from the label of the selected row. Anything but the pear counts as
        // lemonade, so this works only while these two are the items offered.
        static int Chosen() => UIManager.RootView.Walk().OfType<MButton>()
            .First(static row => row.Name == "btn-itemHint" && row.HasClass("selected") && PlayedGame.IsSeen(row))
            .Walk().OfType<MLabelPro>().Any(static label => LocalizationManager.GetString(label.value) == "Pear") ? Pear : Lemonade;

        static NetObject? Find(int item) => NetObjectManager.Objects.Values.FirstOrDefault(thing => thing.AssetFlag == item);
    }

    void ChangeSeats()
    {
        // Filled in by the action on the server. The client learns of the car later, so the next
        // wait asks for the entity by this number.
        var entity = 0ul;
        server.Meet(1, (all, citizen) => entity = all.Features.Get<Veyra.Server.World.Vehicles>()
            .Put(citizen.Scene, 3, citizen.Role.Place + new Vector3(0, 0.5f, 4), 0).Entity);
        game.RestUntil(() => VehicleManager.Contains(entity));
        // The server can also seat a player who crouches.
        InputManager.InputEvent.SendEvent(InputEventId.Crouch, true);
        game.RestUntil(static () => Player.FsmComp.CurrentState is CrouchState);
        // Puts account 1 on seat 1 directly, without any button. The wait below relies on the
        // crouch having ended in the passenger's state.
        server.Seat(1, entity, 1);
        game.RestUntil(static () => Player.FsmComp.CurrentState is PassengerCarState && PlayedGame.IsRead("Change seat"));
        game.Run(seconds: 0.5);
        // Held until the seat has changed, as a short click might end too early to count.
        pad.Feed(InputKind.PadButtonDown, PadButton.DpadLeft);
        game.RestUntil(static () => (int)Player.InteractCompNew.DrivingComp.SittingPosition != 1);
        pad.Feed(InputKind.PadButtonUp, PadButton.DpadLeft);
        game.Run(seconds: 1);
        // Without a question, this button has its usual meaning again.
        pad.Click(PadButton.North);
        game.RestUntil(static () => Player.FsmComp.CurrentState is MoveState && !InputManager.IsOff);
        // It also gets the player in again, now at the wheel. The button next to it does the same.
        VehicleManager.TryQuery(entity, out var car);
        // Puts the player at the car's first entry point, slightly above the ground, so that the
        // offer there is for the wheel.
        Player.Motor.SetPosition(car!.vehicleEnterPoints[0].Position + new Vector3(0, 0.05f, 0));
        game.RestUntil(static () => PlayedGame.IsRead("Take the wheel"));
        PickUpBesideCar();
        pad.Click(PadButton.North);
        game.RestUntil(static () => Player.FsmComp.CurrentState is DrivingCarState,
            static () => $"The player's state is {Player.FsmComp.CurrentState}.");
        game.Run(seconds: 1.5);
        pad.Click(PadButton.West);
        game.RestUntil(static () => Player.FsmComp.CurrentState is MoveState && !InputManager.IsOff);
    }

    /// <summary>The car keeps the first button, and an item on the ground has another.</summary>
    void PickUpBesideCar()
    {
        // Needs the pear in the bag, where PickUpTheSecondFind left it.
        StoreManager.Backpack.Op.DropItem(Bag.GetItemByCfgId(Pear)!.Index, 1, null);
        game.RestUntil(static () => PlayedGame.IsSeen("gp-itemtContainer"));
        game.Run(seconds: 0.5);
        pad.Click(PadButton.RightShoulder);
        game.RestUntil(static () => !NetObjectManager.Objects.Values.Any(static thing => thing.AssetFlag == Pear),
            static () => "The pear beside the car can't be picked up.");
        // The player must still be on foot: the shoulder button may take the pear but not get him
        // into the car.
        Assert.True(Player.FsmComp.CurrentState is MoveState);
        // The car's offers must be back before the caller presses the button that gets him in.
        game.RestUntil(static () => PlayedGame.IsRead("Ride along"));
    }

    /// <summary>The button that pays is near from each item of a long list, and the first press never pays.</summary>
    void BuyClothes()
    {
        var shop = server.FindShop(OutfitStore);
        server.Teleport(shop);
        game.RestUntil(() => Vector3.Distance(Player.Transform.Position, shop) < 1.5f && !InputManager.IsOff);
        UIManager.Open<OutfitStorePanel>().Forget();
        game.RestUntil(static () => PlayedGame.IsSeen("btn-clothingSlot"));
        game.Run(seconds: 1);
        // Keeps the amount from before, while the property Cash reads the current one at each use.
        var cash = Cash;
        pad.Click(PadButton.South);
        game.Run(seconds: 0.5);
        Assert.Equal(cash, Cash);
        // The first good is what the player wears.
        pad.Reach(static () => Gamepad.Seen("btn-clothingSlot"));
        // Moves on to the second item, as there is nothing to buy in the first.
        pad.Click(PadButton.DpadRight);
        pad.Click(PadButton.South);
        game.Run(seconds: 0.5);
        // Looks for the paying button at most four steps to the right. Press then gets atMost: 0,
        // so the test fails if those steps didn't already lead there.
        for (var i = 0; i < 4 && Focus.Current?.Name != "btn-confirm"; i++)
            pad.Click(PadButton.DpadRight);
        pad.Press("btn-confirm", atMost: 0);
        game.RestUntil(() => Cash < cash);
        pad.Click(PadButton.East);
        game.RestUntil(static () => !IsOpen(PanelEnum.OutfitStore) && !InputManager.IsOff);
    }

    void TipTheDancer()
    {
        // Opened hidden, because the panel must know its dancer before it is shown.
        UIManager.Open<ClubSupportPanel>(showPanel: false).Forget();
        game.RestUntil(static () => IsOpen(PanelEnum.ClubSupport));
        UIManager.TryGetPanel<ClubSupportPanel>(PanelEnum.ClubSupport, out var stage);
        stage!.DancerId = Veyra.Config.ConfigLoader.DancerMap.Keys.First();
        UIManager.Show(PanelEnum.ClubSupport).Forget();
        // Stands in for what the way through the club would do here, and is undone by HideCursor
        // below so that the next step finds the cursor as before.
        CursorManager.ShowCursor();
        game.RestUntil(static () => PlayedGame.IsSeen("btn-tipSmall"));
        game.Run(seconds: 0.5);
        // The limit of four keeps the tip within a few steps for the player.
        pad.Reach(static () => Gamepad.Seen("btn-tipSmall"), atMost: 4);
        UIManager.Close(PanelEnum.ClubSupport).Forget();
        CursorManager.HideCursor();
        game.RestUntil(static () => !IsOpen(PanelEnum.ClubSupport));
    }

    void UseTheMap()
    {
        pad.Click(PadButton.Select);
        game.RestUntil(static () => IsOpen(PanelEnum.Map));
        game.Run(seconds: 1);
        pad.Press("btn-legendList");
        pad.Press("btn-navToGame");
        Assert.True(MapManager.HasCustomDestination);
        pad.Click(PadButton.East);
        game.RestUntil(static () => !IsOpen(PanelEnum.Map));
    }

    void UseThePhone()
    {
        pad.Click(PadButton.Start);
        game.RestUntil(static () => MuiPhoneTool.IsOpen);
        game.Run(seconds: 0.5);
        // The icon is found again at each call, by the class of its app.
        pad.Reach(static () => IconOf("Contact"));
        pad.Click(PadButton.South);
        game.RestUntil(static () => IsOpen(PanelEnum.PhoneContact));
        game.Run(seconds: 0.5);
        pad.Click(PadButton.East);
        game.RestUntil(static () => !IsOpen(PanelEnum.PhoneContact));
        // Closing a page must give the focus back to the icon that opened it, or the player would
        // have to start over from elsewhere.
        Assert.Equal(IconOf("Contact"), Focus.Current);
        pad.Reach(static () => IconOf("LockIn"));
        pad.Click(PadButton.South);
        // The panel can be open before its list is filled, so the entry has to be visible too.
        game.RestUntil(static () => IsOpen(PanelEnum.JobHunt) && PlayedGame.IsSeen("widget-JobHuntInfo"));
        game.Run(seconds: 0.5);
        pad.Press("widget-JobHuntInfo");
        game.RestUntil(static () => IsOpen(PanelEnum.JobHuntDetail));
        game.Run(seconds: 0.5);
        // One press closes the details, and the next closes the list behind them. Both waits are
        // needed to tell these apart.
        pad.Click(PadButton.East);
        game.RestUntil(static () => !IsOpen(PanelEnum.JobHuntDetail));
        pad.Click(PadButton.East);
        game.RestUntil(static () => !IsOpen(PanelEnum.JobHunt) && !InputManager.IsOff);

        static Element? IconOf(string app) => Roots.Shown.SelectMany(static root => root.Walk())
            .FirstOrDefault(element => element.HasClass(app))?.Find("btn-appIcon");
    }

    /// <summary>The menu leads to the pages that have a key but no button. The east button closes one screen at a time.</summary>
    void UseTheMenu()
    {
        foreach (var (button, page) in new[] { ("btn-feedback", PanelEnum.Feedback), ("btn-chat", PanelEnum.Chat),
            ("btn-nearby", PanelEnum.NearbyPlayers), ("btn-gameSettings", PanelEnum.Settings) })
        {
            TakeMenu();
            game.Run(seconds: 0.5);
            pad.Press(button);
            // The page counts only when the menu is gone, otherwise the menu could still receive
            // the east button.
            game.RestUntil(() => IsOpen(page) && !IsOpen(PanelEnum.SettingsPopUp), () => $"{page} isn't in front.");
            game.Run(seconds: 0.5);
            pad.Click(PadButton.East);
            game.RestUntil(() => !IsOpen(page), () => $"{page} stays open.");
            game.Run(seconds: 0.5);
        }
        TakeMenu();
        game.Run(seconds: 0.5);
        pad.Click(PadButton.Start);
        game.RestUntil(static () => !IsOpen(PanelEnum.SettingsPopUp));
        game.Run(seconds: 0.5);
        // Input is off while a screen holds it, so this shows that nothing was left open behind
        // the menu.
        Assert.False(InputManager.IsOff);
    }

    /// <summary>
    /// Must be the last step, since it ends the play that the others need.
    /// </summary>
    void Leave()
    {
        TakeMenu();
        game.Run(seconds: 0.5);
        pad.Press("btn-abandonGame");
        game.RestUntil(static () => PopupManager.IsAnyPopupShowing);
        game.Run(seconds: 0.5);
        // Confirms the question without moving the focus, so its confirming button must have the
        // focus from the start.
        pad.Click(PadButton.South);
        game.RestUntil(static () => !PlayedGame.IsPlaying && PlayedGame.IsSeen("btn-continue"));
    }

    /// <summary>The menu is the last of the phone's apps.</summary>
    void TakeMenu()
    {
        pad.Click(PadButton.Start);
        game.RestUntil(static () => MuiPhoneTool.IsOpen);
        game.Run(seconds: 0.5);
        // Three steps down lead to the last app, and the south button opens it. More rows of apps
        // would need more steps.
        foreach (var button in new[] { PadButton.DpadDown, PadButton.DpadDown, PadButton.DpadDown, PadButton.South })
            pad.Click(button);
        game.RestUntil(static () => IsOpen(PanelEnum.SettingsPopUp));
    }

    /// <summary>
    /// Presses the buttons in turn, so that two of them would be pressed as 0, 1, 0, 1. At least
    /// one is needed. The condition is asked before each press, so none follows once it holds.
    /// After 400 presses, with at least 120 seconds of play between them, the test fails and names
    /// the state and the focus.
    /// </summary>
    void GoOnUntil(Func<bool> isTrue, params PadButton[] buttons)
    {
        for (var i = 0; i < 400 && !isTrue(); i++)
        {
            pad.Click(buttons[i % buttons.Length]);
            // Pressing too early must not open the chat.
            Assert.False(IsOpen(PanelEnum.Chat));
            game.Run(seconds: 0.3);
        }
        // There may be no launch state yet, and the message then says "the update".
        var state = LaunchManager.GetCurrentState()?.GetType().Name ?? "the update";
        Assert.True(isTrue(), $"The game doesn't get past {state} with the focus on {Focus.Current}.");
    }

    static long Cash => MoneyManager.GetMoney(Veyra.Config.ConfigEnum.MoneyType.Cash);

    /// <summary>
    /// True as soon as the panel exists, even if it is hidden. Steps that need to see its content
    /// therefore also wait for one of its elements with IsSeen.
    /// </summary>
    static bool IsOpen(PanelEnum panel) => UIManager.TryGetPanel<UIPanel>(panel, out _);
}
