/*
 * Plays one loot run from the city to the store and home again, in a single test whose stages
 * build on each other. It acts on both sides: keys, pointer and buttons drive the game, while
 * server.Meet runs code on the server that moves the player, hands out loot or raises the alarm.
 * Waits between the steps let the game catch up before the next input. Some values set early are
 * checked at the end, such as the bullet hole and the loot. The local functions hold longer stages
 * and rely on the place and screens that the stage before leaves.
 */
using Engine;
using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Sound.Mixing;
using Veyra.Config;
using Veyra.Protocol;

namespace FlowTests;

public class LootRunTests
{
    static PlayerController Player => PlayerManager.Controller!;

    static float LooksTo => Veyra.World.Cameras.TPSCameraController.Instance.Yaw;

    /// <summary>
    /// Enters the department store, opens a case, stores its loot in a locker, goes up to the roof and returns home with everything.
    /// </summary>
    [Fact]
    public void A_player_robs_the_department_store_and_escapes()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build())) { Beside = server };
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        game.RestUntil(static () => !InputManager.CurrentModeNames.Contains("DisableAllMode"));
        // Taken after DisableAllMode has gone, because GoHome expects exactly this state again; a
        // value from the blocked phase could not be matched by a player who is free to move.
        var before = WaysOut.Hold;

        // The extra 0.1 m lets the player drop onto the floor instead of starting level with it.
        server.Teleport(ConfigLoader.DungeonEntranceMap[1].position + new Vector3(0, 0.1f, 0));
        game.RestUntil(static () => IsOpen(PanelEnum.HudMissionEntry) && PlayedGame.IsSeen("btn-hint"), static () =>
            $"The player is at {Player.Transform.Position}, the ring at {ConfigLoader.DungeonEntranceMap[1].position}, "
            + $"the entry is shown: {IsOpen(PanelEnum.HudMissionEntry)}, the player's state is {Player.FsmComp.CurrentState}.");
        game.Run(0.3);
        game.ClickUntil(static () => IsOpen(PanelEnum.ModeSelect));
        Veyra.Play.Matches.TouchGoldManager.IsAutoCompleteTeam = false;
        // The preparation replaces whatever the player looks at.
        PanelEnum[] screens = [PanelEnum.Inventory, PanelEnum.Map, PanelEnum.SettingsPopUp];
        foreach (var screen in screens)
            UIManager.OpenPanel($"{screen}");
        // All three must really be open first. Otherwise the check that the preparation has
        // replaced them would pass without testing anything.
        game.RestUntil(() => Array.TrueForAll(screens, IsOpen));
        game.Run(0.5);
        Press("btn-select");
        game.RestUntil(static () => IsOpen(PanelEnum.Config) && !IsOpen(PanelEnum.MatchSuccessful));
        Assert.DoesNotContain(screens, IsOpen);
        game.Run(0.5);
        Press("btn-confirm");
        game.RestUntil(static () => IsOpen(PanelEnum.RaceModeTitle));
        var ahead = LooksTo;
        // Feeds 40 moves of 50, one per step and 2000 in total. That is far more than a view that
        // still obeyed the mouse could take without leaving the tolerance of 20 below.
        for (var moves = 0; moves < 40; moves++)
        {
            Devices.Feed(new InputEvent(InputKind.PointerMove) { Amount = new System.Numerics.Vector2(50, 0) });
            game.Step();
        }
        Assert.True(MathF.Abs(Angles.Difference(LooksTo, ahead)) < 20,
            $"During the film the mouse turns the view from {ahead} to {LooksTo}.");
        // The scene type alone isn't enough: the player must also be playing, with the HUD open
        // and the loading screen gone, before the server changes anything around him.
        game.RestUntil(static () => SceneManager.UniverseType == SceneTypeEnumProto.Dungeon
            && PlayedGame.IsPlaying && IsOpen(PanelEnum.HudInGame)
            && !IsOpen(PanelEnum.LoadingNew), static () => $"The scene is {SceneManager.UniverseType}.");
        server.Meet(1, SendGuardsAway);
        // Gives the 5000 during the run, so that there is a new level to report in the city, where
        // GoHome waits for "Level up".
        server.Meet(1, static (running, citizen) => running.Features.Get<Veyra.Server.World.Levels>().Add(citizen, 5000));
        // On a slow line the film lasts longer than the server waits.
        game.RestUntil(static () => Run.Stage == PlayStage.Going && !CutSceneManager.IsPlaying);
        Assert.False(IsOpen(PanelEnum.RaceModeTitle));

        WaysOut.TryMatch(game, server, isRevived: false);
        ReturnArmed();
        Marks.Leave(MarkKind.BulletHole, Player.Transform.Position, Vector3.UnitY, Vector3.UnitZ, 0.1f, Color32.Rgb(0xFFFFFF), Vector4.One);
        // Proves that the bullet hole exists. Without this, the check in the city that it has gone
        // would say nothing.
        Assert.True(HasMarks());

        var counter = Before("Counter", 1.1f);
        // Waits for the offer in the data and for its button on the screen. MeetFallenMate counts
        // the buttons and needs the one of the case to be there already.
        game.RestUntil(() => Player.PlayerNewInteractComp.Offers.Any(offer => offer.Thing == counter) && PlayedGame.IsSeen("btn-hint"));
        MeetFallenMate(game);
        game.Run(0.3);
        game.ClickUntil(static () => IsOpen(PanelEnum.QTE));
        // The key goes down and up as separate events, because it has to stay down until the
        // player is back in MoveState.
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.F));
        game.RestUntil(static () => Player.FsmComp.CurrentState is MoveState);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.F));
        game.RestUntil(static () => Run.EmemyInfo is { NowNum: 1 });
        // Hands out two known items, so that the check at home doesn't depend on what the case
        // contained.
        server.Meet(1, static (running, citizen) =>
            running.Features.Get<Veyra.Server.World.Ledger>()
                .Give(citizen, [new MailItem { Id = 3011, Num = 1 }, new MailItem { Id = 3023, Num = 1 }]));
        // The pattern also fails while the bar is missing, so the wait covers both the missing bar
        // and an empty bag.
        game.RestUntil(static () => UIManager.RootView.Find("prob-weight") is MProgressBar { Value: > 0 });
        Press("btn-adPocket");
        game.RestUntil(static () => IsOpen(PanelEnum.Inventory));
        LookAtWeapon();
        game.Run(0.5);
        game.Click(Key.Escape);
        game.RestUntil(static () => !IsOpen(PanelEnum.Inventory));

        ShopWithAGamepad();

        // The first round expects B to open the bag and the second expects it to close. The
        // message names the opposite state, since it is read when the key has had no effect.
        foreach (var isOpened in new[] { true, false })
        {
            game.Run(0.5);
            game.Click(Key.B);
            game.RestUntil(() => IsOpen(PanelEnum.Inventory) == isOpened, () => $"B leaves the bag {(isOpened ? "closed" : "open")}.");
            game.RestUntil(() => Mixer.IsPlaying(isOpened ? "UI_Open" : "UI_Close", null), static () => "The bag is silent.");
        }

        Before("Locker", 1.2f);
        // The locker is recognised by the id of its command, so the object that Before returns
        // isn't needed.
        game.RestUntil(static () => Player.PlayerNewInteractComp.Offers.Any(static offer => offer.Command?.id == 6010103)
            && PlayedGame.IsSeen("btn-hint"));
        game.Run(0.3);
        game.ClickUntil(static () => IsOpen(PanelEnum.LootLocker));
        game.RestUntil(static () => PlayedGame.IsSeen("btn-submitSlot"));
        Press("btn-submitSlot");
        game.RestUntil(static () => PlayedGame.IsSeen("widget-itemTip"));
        // Pressing the slot must not store anything yet. As the list is empty here, an entry after
        // btn-submit can only come from the submission.
        Assert.Empty(Veyra.Play.Matches.TouchGoldManager.OwnLoot);
        Press("btn-submit");
        game.RestUntil(static () => Veyra.Play.Matches.TouchGoldManager.OwnLoot.Any());
        game.Run(1);
        game.Click(Key.Escape);
        game.RestUntil(static () => !IsOpen(PanelEnum.LootLocker));

        // A full alarm stops the lifts. The player is told so again at the lift, and pulls the fuses.
        const string stopped = "The alarm has stopped the lifts. Pull the fuses!";
        server.Meet(1, static (running, citizen) =>
        {
            ((Veyra.Server.World.LootRun)citizen.Scene).Raise(99);
            // Clears the guards again after the alarm has been raised and within the same action,
            // so that those present by then don't shoot the player in the next steps.
            SendGuardsAway(running, citizen);
        });
        game.RestUntil(static () => PlayedGame.IsRead(stopped));
        // The message has to disappear first. Otherwise the wait at the lift would be satisfied by
        // the old one and not show that the lift explains itself.
        game.RestUntil(static () => !PlayedGame.IsRead(stopped));
        server.Teleport(new Vector3(12, 0.1f, 10));
        game.RestUntil(static () => PlayedGame.IsRead(stopped), static () => $"Nothing explains the lift at {Player.Transform.Position}.");
        Before("FuseBox", 1);
        game.RestUntil(static () => PlayedGame.IsSeen("btn-hint"));
        game.Run(0.3);
        game.ClickUntil(static () => !Veyra.Play.Matches.TouchGoldManager.IsAlarmFull);

        // Goes back to the same lift, since Before has moved the player to the fuse box.
        server.Teleport(new Vector3(12, 0.1f, 10));
        game.RestUntil(static () => Vector3.Distance(Player.Transform.Position, new Vector3(12, 0, 10)) < 1
            && !IsOpen(PanelEnum.LoadingNew) && PlayedGame.IsSeen("btn-hint"),
            static () => $"No lift at {Player.Transform.Position}.");
        game.Run(0.3);
        game.ClickUntil(static () => IsOpen(PanelEnum.InteractionHintLift));
        game.RestUntil(static () => PlayedGame.IsSeen("widget-interactionHintLift"));
        // A guard's shot closes the list of floors.
        server.Meet(1, static (_, citizen) => citizen.Scene.Show(citizen, new Veyra.Protocol.SceneEvent
        {
            EnumType = SceneEventType.Hit, Hit = new HitData { TargetEntity = citizen.Entity, HitType = 1, Damage = 1 },
        }));
        game.RestUntil(static () => !IsOpen(PanelEnum.InteractionHintLift) && PlayedGame.IsRead("Get rid of the guard first!"));
        // The hit has closed the list, so the player needs the lift's hint again before he can
        // open it a second time.
        game.RestUntil(static () => PlayedGame.IsSeen("btn-hint"));
        game.Run(0.3);
        game.ClickUntil(static () => IsOpen(PanelEnum.InteractionHintLift));
        game.RestUntil(static () => PlayedGame.IsSeen("widget-interactionHintLift"));
        game.Run(0.3);
        UIManager.TryGetPanel<Veyra.Play.Matches.InteractionHintLiftPanel>(PanelEnum.InteractionHintLift, out var lift);
        // Clicks the first button in the list of floors through its handler. The panel can't be
        // null, as the waits above have seen it open.
        lift!.View.itemHintContainerScrollView.Walk().OfType<MButton>().First().onClick!();
        game.RestUntil(static () => PlayedGame.IsSeen("btn-confirm"));
        Press("btn-confirm");
        var wasDark = false;
        // X tells the floors apart: this lift is at 12 and the roof's exit at 194.4, so 190 lies
        // between them. For example, a darkness of 0.7 passes before the screen was black, fails
        // afterwards at X = 12, and passes again at X = 194. The wait ends on the new floor with a
        // darkness of 0.
        game.RestUntil(() =>
        {
            // The screen stays black until the player is on the other floor.
            var darkness = Darkness();
            Assert.False(wasDark && darkness < 1 && Player.Transform.Position.X < 190, $"The old floor is seen again at {darkness:P0}.");
            wasDark |= darkness == 1;
            return Player.Transform.Position.X > 190 && darkness == 0;
        }, static () => $"The lift has left the player at {Player.Transform.Position}, with the screen at {Darkness():P0}.");
        // Without this check, a lift that moved the player without darkening the screen would pass
        // too, because the assertion inside the wait applies only after full black.
        Assert.True(wasDark);

        server.Teleport(new Vector3(194.4f, 0.1f, -2));
        game.RestUntil(static () => PlayedGame.IsSeen("widget-escapeProgress"));
        // Opened on purpose while the escape is under way, to check that the result closes it.
        UIManager.OpenPanel(nameof(PanelEnum.SettingsPopUp));
        game.RestUntil(static () => IsOpen(PanelEnum.GameResult));
        Assert.False(IsOpen(PanelEnum.SettingsPopUp), "The menu covers the result.");
        Assert.True(Veyra.Play.Matches.TouchGoldManager.SettleData.IsWin);
        game.Run(0.5);
        Press("btn-checkout");
        game.RestUntil(static () => IsOpen(PanelEnum.GameResultSuccess) && !IsOpen(PanelEnum.GameResult));
        // The player can't move while the pages with the results are open.
        var stood = Player.Transform.Position;
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.W));
        game.Run(3);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.W));
        // Walking for three seconds would take him much further; 0.1 m leaves room for small
        // corrections of his position.
        Assert.InRange(Vector3.Distance(stood, Player.Transform.Position), 0, 0.1f);
        // A friend has got away before, and is back in the city.
        const ulong role = 99;
        // The new match data repeats the dungeon and the state, so that just the list of players
        // changes.
        var match = StoreManager.MatchInfo.Data;
        StoreManager.MatchInfo.Op.ProcessNetData(new Veyra.Protocol.UserMatchData
        {
            DungeonId = match.DungeonId, State = new MatchStateInfoProto { State = match.State },
            CampInfo = { new MatchCampProto { PlayerList = { new UserBaseProto { RoleId = role, RoleName = "Cleo" } } } },
        });
        // The same role 99 joins both records: the match data above holds the name, while this
        // entry of the run has only the id. The score board must bring them together to show
        // "Cleo".
        Veyra.Play.Matches.TouchGoldManager.CurData.PlayerList.Add(new TreasurePlayerProto { RoleId = role });
        Press("btn-close");
        game.RestUntil(static () => IsOpen(PanelEnum.ScoreBoard)
            && !IsOpen(PanelEnum.GameResultSuccess) && PlayedGame.IsSeen("widget-scoreCard") && PlayedGame.IsRead("Cleo"));
        GoHome();
        Assert.False(HasMarks(), "The bullet holes of the run are in the city.");
        Assert.True(StoreManager.Backpack.Data.HasItem(3011, 1) && StoreManager.Backpack.Data.HasItem(3023, 1));
        // The lost connection doesn't count as a second run.
        var sent = LogUploader.Flush();
        // The upload runs beside the game, so the game keeps running until it has ended; the
        // server's report is complete only then.
        game.RestUntil(() => sent.IsCompleted);
        // The player has entered the store twice, at the start and after the broken connection in
        // ReturnArmed, yet exactly one line may report a start.
        Assert.Single(server.Reports()["events.jsonl"].Split('\n'), static line => line.Contains("\"content\":\"TouchGoldStart\""));

        // A Marks object may exist without any marks in it, so its extent decides and not its
        // presence.
        static bool HasMarks() => Scene.FindAll<Marks>().Any(static marks => marks.WorldBounds.Size.X > 0);

        // The connection breaks while the player has a pistol in the hand, and comes back.
        void ReturnArmed()
        {
            // The first two are slots of the wheel. The third is the id of the held gun, which
            // differs from the id of the item given below.
            const int pistols = 1, bareHands = 5, pistol = 10001;
            server.Give(item: 2001);
            game.Run(0.5);
            Take(pistols);
            game.RestUntil(static () => Player.GunFightComp.HeldGun?.CfgId == pistol);
            // He has just begun to help somebody up, which ends with the connection.
            DataManager.UpdateFrameData(new FrameDataUpdate
            {
                Players = { new PlayerDataUpdate
                {
                    EntityId = DataManager.PlayerEntityId, RevivalInfo = new() { State = RevivalStateProto.RevivalOther, EndStamp = 1 },
                } },
            }, false);
            game.RestUntil(static () => Player.FsmComp.CurrentState is RevivalState);
            // Noted before the connection is closed, because the player gets a new entity id when
            // he returns. Without the comparison, the wait below could succeed on the old
            // connection, before the break has been noticed.
            var lost = DataManager.PlayerEntityId;
            server.Meet(1, static (_, citizen) => citizen.Session.Close("The test breaks the connection."));
            game.RestUntil(() => DataManager.PlayerEntityId != lost && Player.Alive() != null && PlayedGame.IsPlaying
                && !IsOpen(PanelEnum.LoadingNew));
            game.RestUntil(static () => Player.FsmComp.CurrentState is MoveState,
                static () => $"After a lost connection, the player's state is {Player.FsmComp.CurrentState}.");
            // Nothing selects the pistol again, so it must return to the hand by itself.
            game.RestUntil(static () => Player.GunFightComp.HeldGun?.CfgId == pistol,
                static () => $"The player holds {Player.GunFightComp.HeldGun?.CfgId} after a lost connection.");
            // Puts the pistol away, so that the following stages start with empty hands.
            Take(bareHands);
            game.RestUntil(static () => Player.GunFightComp.HeldGun == null);
        }

        // Sends the request without waiting for the answer; the callers watch HeldGun to learn
        // when the change has arrived.
        static void Take(int slot) =>
            NetCmd.SelectCommonWheelSlot(new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = slot }).Forget();

        // The player reads of the new level when the loading screen has gone.
        void GoHome()
        {
            Press("btn-continue");
            game.RestUntil(static () =>
            {
                // Stands inside the condition so that it is checked each time the wait asks. A
                // single check afterwards would miss news that was shown too early and had
                // vanished again.
                Assert.False(IsOpen(PanelEnum.LoadingNew) && UIManager.RootView.Find("HudPlayerUpgradeWidget") is { IsShown: true },
                    "The loading screen hides the news of the level.");
                return SceneManager.UniverseType == SceneTypeEnumProto.City
                    && PlayedGame.IsPlaying && !IsOpen(PanelEnum.LoadingNew) && IsOpen(PanelEnum.HudDefault);
            });
            game.RestUntil(static () => PlayedGame.IsRead("Level up"));
            // The results are shown without a blend, but the city's views blend again.
            Assert.NotEqual(0, CameraManager.CameraKit.RigBrain.DefaultBlend.Duration);
            // The keys and the cursor must be as they were before the run; a screen or mode that
            // was left behind would show here.
            game.RestUntil(() => WaysOut.Hold == before, () => $"{WaysOut.Hold} instead of {before}");
            game.RestUntil(static () => MissionManager.entrancePrefab.Values.Any(static ring => ring.Object.IsActiveInTree),
                static () => $"{MissionManager.entrancePrefab.Count} jobs, and the rings of all are hidden.");
        }

        // The bag's title names the weight, also after a look at a weapon.
        void LookAtWeapon()
        {
            const int pistol = 14110;
            // The title must show the weight first, then lose it for the weapon, and then get it
            // back. Without the first two waits, the last one could pass on a title that had not
            // changed.
            game.RestUntil(static () => Title.EndsWith("kg", StringComparison.Ordinal));
            SupplyWeaponStorePanel.Open(pistol, good: null).Forget();
            game.RestUntil(static () => IsOpen(PanelEnum.SupplyWeaponStore) && !Title.EndsWith("kg", StringComparison.Ordinal));
            game.Run(0.5);
            game.Click(Key.Escape);
            game.RestUntil(static () => Title.EndsWith("kg", StringComparison.Ordinal), static () => $"The bag's title is '{Title}'.");
        }

        // A team member goes down beside the player, who can then help him up or still open the case.
        static void MeetFallenMate(PlayedGame game)
        {
            // This id exists in the game's data and not on the server, and must differ from the
            // ids of the entities in the scene.
            const ulong mate = 1_000_000;
            // The player has just been put before the case, and still has to land.
            game.Run(1);
            // Subtracting the forward direction puts him 1.8 m behind the player, who therefore
            // keeps the case in front of him.
            var place = (Player.Transform.Position - 1.8f * Player.Transform.Forward).ToNetVec3();
            DataManager.UpdateFrameData(new FrameDataUpdate
            {
                Players = { new PlayerDataUpdate
                {
                    EntityId = mate, BaseInfo = new HumanBaseInfo { Id = 9, RoleId = 9, Gender = 1, Name = "Leo" },
                    Transform = new() { Position = place, Rotate = new() }, RevivalInfo = new() { DeadStamp = 1 },
                } },
            }, false);
            game.RestUntil(static () => Hints("Help Leo up") == 1);
            game.Run(0.3);
            // One hint is for the case and one for Leo, so his arrival hasn't pushed out the other
            // offer.
            Assert.Equal(2, Hints());
            // Removes him again, so that the hint of the case is the one left and the next key
            // press opens it.
            DataManager.UpdateFrameRemoveEntity(new FrameDataUpdate { RemoveEntity = { mate } });
            game.RestUntil(static () => Hints() == 1);
        }

        // Puts the player the given distance in front of an object of this kind and returns the
        // game's own copy of it. The server finds the object and sends the teleport; the game then
        // has to load the place and know the object.
        NetObject Before(string kind, float metres)
        {
            ulong found = 0;
            server.Meet(1, (_, citizen) =>
            {
                // Searches 40 m around the origin and throws if there is no such object, so it
                // can't find anything on the roof, whose exit is at X = 194.4.
                var thing = citizen.Scene.Entities.Near<Veyra.Server.World.Thing>(default, 40).First(thing => thing.Kind.Name == kind);
                found = thing.Entity;
                var turn = Angles.ToRotation(new Vector3(0, thing.State.Transform!.Rotate!.Y, 0));
                // The offset is turned with the object: at a turn of 0 and 1.1 metres, the player
                // lands 1.1 m along Z and 0.1 m above it.
                citizen.Session.Push(SceneCmd.TeleportToPointNtf,
                    citizen.Scene.Teleport(citizen, thing.Place + Vector3.Transform(new Vector3(0, 0.1f, metres), turn)));
            });
            // The limit of 2 m must stay above the distances passed in, which are 1.2 at most;
            // with a larger one the wait could not succeed.
            game.RestUntil(() => NetObjectManager.Query(found) is { } there
                && Vector3.Distance(there.Transform.Position, Player.Transform.Position) < 2
                && !IsOpen(PanelEnum.LoadingNew), () => $"There is no {kind}.");
            return NetObjectManager.Query(found)!;
        }

        // The menu leads to the shop, whose button needs a pointer.
        void ShopWithAGamepad()
        {
            var pad = new Gamepad(game);
            pad.Connect();
            pad.Click(PadButton.Start);
            game.RestUntil(static () => IsOpen(PanelEnum.SettingsPopUp));
            game.Run(0.5);
            pad.Press("btn-store");
            game.RestUntil(static () => PlayedGame.IsSeen("btn-storeSlot"));
            game.Run(1);
            pad.Press("btn-storeSlot");
            pad.Reach(static () => Gamepad.Seen("btn-purchase"));
            pad.Click(PadButton.East);
            // The tablet must be gone and input back on before the pad is disconnected, because
            // the next stage goes on with the keyboard.
            game.RestUntil(static () => MuiPadTool.IsAway && !InputManager.IsOff);
            pad.Disconnect();
        }

        // Fails at once if the button can't be pressed, so callers first wait until its screen is
        // there.
        void Press(string button) => Assert.True(game.Press(button), $"{button} can't be pressed.");
    }

    /// <summary>
    /// Returns an empty text while the label is missing, so that a wait on the ending "kg" goes on
    /// instead of throwing.
    /// </summary>
    static string Title => UIManager.RootView.Find("txtpro-pageTitle") is MLabelPro title ? title.value : "";

    /// <summary>Returns the number of visible offers, or only of those with this text.</summary>
    static int Hints(string? text = null) => UIManager.RootView.Walk().OfType<MButton>().Count(button => button.Name == "btn-hint"
        && PlayedGame.IsSeen(button) && (text == null || button.Walk().OfType<MLabelPro>().Any(label => label.value == text)));

    /// <summary>Returns how black the screen is, from 0 to 1.</summary>
    static float Darkness() => UIManager.TryGetPanel<FadeInOutPanel>(PanelEnum.FadeInOut, out var fade) ? fade!.Opacity : 0;

    /// <summary>Removes the guards, who would shoot the player.</summary>
    static void SendGuardsAway(Veyra.Server.GameServer running, Veyra.Server.World.Citizen citizen)
    {
        // Copies the guards into an array first, since Remove changes the entities that are being
        // searched. The radius of 400 also covers the roof.
        foreach (var guard in citizen.Scene.Entities.Near<Veyra.Server.World.Npc>(default, 400).ToArray())
            running.Features.Get<Veyra.Server.World.Neighbours>().Remove(guard);
    }

    static TreasureHuntProto Run => Veyra.Play.Matches.TouchGoldManager.CurData;

    /// <summary>
    /// A panel can exist and still be closed, so both are checked; the flag is read only if the
    /// panel was found.
    /// </summary>
    static bool IsOpen(PanelEnum panel) => UIManager.TryGetPanel<Veyra.Base.Interface.UIPanel>(panel, out var open) && open!.isOpen;
}
