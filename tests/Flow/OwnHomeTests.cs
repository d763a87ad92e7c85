/*
 * Plays one long story in a single game against a server started by the test, from the title to a
 * bought home and back to the street. Each step starts where the one before ended, so moving a
 * step changes the place, team or money that later ones rely on. The test acts either through keys
 * and buttons, or through the server to move, pay or disconnect the player. RestUntil then waits
 * until the client shows the result. Many of its conditions also act, by pressing a button and
 * returning whether that worked, and so they repeat until the game is ready for them. The local
 * functions at the end share the test's game and server.
 */
using Engine.Assets;
using Engine.Input;
using Veyra.Config;
using Veyra.Protocol;

namespace FlowTests;

/// <summary>Buys a home and uses it. Also opens and closes the phone.</summary>
public class OwnHomeTests
{
    /// <summary>
    /// Room serves as key in HouseMap, as id in OwnHouseIds, as the id of the indoor scene and as
    /// the target of an invitation, so one number must fit all of these.
    /// </summary>
    const int City = 1, Room = 2, Watch = 210, Fan = 104, Rainy = 3;

    [Fact]
    public void A_player_buys_a_home_displays_an_item_and_leaves_by_its_door()
    {
        using var server = new NearServer();
        // The address must be set before the game is made, so that the client finds this server.
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        // IsPlaying alone isn't enough, since the next step presses a key and needs input to be
        // on.
        game.GoOnUntil(static () => PlayedGame.IsPlaying && !InputManager.IsOff);

        Press(Key.Escape);
        game.RestUntil(static () => MuiPhoneTool.IsOpen && StoreManager.Contact.Op.GetContactInfoList().Count > 0);
        Press(Key.Escape);
        game.RestUntil(static () => MuiPhoneTool.IsAway && !InputManager.IsOff);

        // The fourth item for the hand is a fan. The player still holds it at home, and afterwards in the street.
        PlayerManager.Controller!.HoldComp.ChangeHold(3);
        // The rest of the test assumes the fan: HoldsFan is asked again after both changes of
        // scene.
        game.RestUntil(HoldsFan);

        var house = ConfigLoader.HouseMap[Room];
        server.Pay(house.costPrice);
        server.Give(Watch);
        server.Teleport(house.enterPosition + new Vector3(0, 0.1f, 0));
        game.RestUntil(IsForSale);
        // After a lost connection, the offer is there again, and only once: it disappears as soon as the player crouches.
        var entries = 0;
        // The offer is already readable before the connection breaks. Only an entry counted from
        // here on proves that IsForSale sees the new scene and not the old one.
        EventManager.Subscribe(PlaceEvents.EnterScene, _ => entries++);
        server.Meet(1, static (_, citizen) => citizen.Session.Close("The line is broken."));
        game.RestUntil(() => entries > 0 && IsForSale() && !InputManager.IsOff);
        // A second offer left over from before the break would still be readable while the player
        // crouches, and this wait would fail. The next line presses C again to get the offer back.
        game.ClickUntil(static () => !IsForSale(), Key.C);
        game.ClickUntil(IsForSale, Key.C);
        Take("See what is for sale");
        game.RestUntil(() => game.Press("btn-purchase"));
        // The popup is checked first, so that "Buy" is pressed only once the question is there.
        game.RestUntil(static () => PopupManager.IsAnyPopupShowing && PlayedGame.Press("btn-confirm", "Buy"));
        game.RestUntil(static () => StoreManager.House.Data.OwnHouseIds.Contains(Room));
        // Exactly the price was paid in and then spent, so the 50000 from before must be left.
        Assert.Equal(500_00, MoneyManager.GetMoney(ConfigEnum.MoneyType.Cash));

        WeatherProxy.ChangeWeather(Rainy);
        // Proves that rain does appear outdoors. Without this, finding none in the room would mean
        // nothing.
        game.RestUntil(static () => Scene.FindByName(nameof(Engine.Drawing.Rain)) != null);
        // A stranger's bicycle stands nearer than the door, but F opens the door.
        server.Meet(1, static (running, citizen) => running.Features.Get<Veyra.Server.World.Vehicles>()
            .Put(citizen.Scene, "Bicycle", PlayerManager.PlayerTransform!.Position + Vector3.UnitX, 0));
        // Both offers must be on the screen before F is pressed, or the press wouldn't show which
        // of them wins.
        game.RestUntil(static () => PlayedGame.IsRead("Ride") && PlayedGame.IsRead("Go home"));
        game.Click(Key.F);
        AssertIsIn(Room);
        game.RestUntil(HoldsFan);
        Assert.True(HouseManager.IsAtHome);
        // The server's plan may have changed the weather since.
        WeatherProxy.ChangeWeather(Rainy);
        // The weather itself must be rainy before the next line looks for the rain, or a dry sky
        // would pass as a dry room.
        game.RestUntil(static () => WeatherProxy.Now.Rain > 0);
        Assert.True(Scene.FindByName(nameof(Engine.Drawing.Rain)) == null, "It rains in the room.");
        GetReady();
        LookForJobs();
        UIManager.Open<PlaceTreasurePanel>().Forget();
        game.RestUntil(() => game.Press("btn-treasure"));
        // If no finds appear, the message lists the text of all shown roots, including elements
        // that can't be seen, unlike Texts().
        game.RestUntil(static () => Scene.FindByName("Finds")!.Transform.Children[0].Children.Count > 0,
            () => string.Join(" | ", Engine.Interface.Roots.Shown.SelectMany(static root => root.Walk())
                .OfType<Engine.Interface.TextElement>().Select(static l => l.Text)));
        game.RestUntil(() => game.Press("btn-close"));

        // On a sofa, the player can move to the side and get up.
        server.Teleport(new Vector3(2.4f, 0.05f, -0.17f));
        Take("Sit");
        game.RestUntil(static () => PlayerManager.Controller!.FsmComp.CurrentState is InteractState);
        // Lets the player come to rest, because the distance moved is measured from this position.
        game.Run(2);
        var seat = PlayerManager.PlayerTransform!.Position;
        var frames = 0;
        game.RestUntil(() =>
        {
            // Tries the two sides in turn, in case one is blocked. Call 1 makes frames 1 and
            // presses A, call 201 makes it 201 and presses D, and call 401 presses A again.
            if (frames++ % 200 == 0)
                Press(frames % 400 == 1 ? Key.A : Key.D);
            return Vector3.Distance(PlayerManager.PlayerTransform!.Position, seat) > 0.9f;
        });
        // W stays down until the player is on his feet, and must be released then, or he would
        // walk on.
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.W));
        game.RestUntil(static () => PlayerManager.Controller!.FsmComp.CurrentState is MoveState);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.W));

        server.Teleport(new Vector3(0, 0.05f, -1.6f));
        Take("Go out");
        AssertIsIn(City);
        game.RestUntil(HoldsFan);
        // The door must lead back to the place where the home was bought, not just to the city.
        Assert.True(Vector3.Distance(house.enterPosition, PlayerManager.PlayerTransform!.Position) < 5);

        static bool IsForSale() => PlayedGame.IsRead("See what is for sale");

        // Gives false while there is no living controller or nothing in the hand, so it can be
        // asked during a change of scene.
        static bool HoldsFan() => PlayerManager.Controller.Alive()?.HoldComp.Current?.PropId == Fan;

        // At home there is no job nearby, and the phone says so.
        void LookForJobs()
        {
            Press(Key.Escape);
            // Calls the icon's handler from within the pattern. As Open returns true, the wait
            // ends with that call and the page is opened once.
            game.RestUntil(static () => Engine.Interface.Roots.Shown.SelectMany(static root => root.Walk())
                .FirstOrDefault(static app => app.HasClass("Mission"))?.Find("btn-appIcon") is MButton { onClick: { } open } && Open(open));
            game.RestUntil(static () => PlayedGame.IsSeen("txt-empty"), static () => "The phone's page of missions doesn't open.");
            // One Escape may close only a page. It is pressed only while the phone is open, since
            // Escape would otherwise open it again.
            game.RestUntil(() =>
            {
                if (MuiPhoneTool.IsOpen)
                    Press(Key.Escape);
                return MuiPhoneTool.IsAway && !InputManager.IsOff;
            });

            static bool Open(Action open)
            {
                open();
                return true;
            }
        }

        // A friend in the street leads a team and has chosen a game. The player accepts both with a key.
        void GetReady()
        {
            using var friend = server.Join("Friend");
            friend.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = 1 });
            game.RestUntil(() => Reads("asks you to join"));
            // The same friend invites him home meanwhile. He reads that next, and declines.
            server.Meet(1, (all, citizen) => citizen.Session.Push(LogicCmd.UpdateUserLogicData, new UserLogicData
            {
                Residence = new() { GetList = { new GetHouseInviteProto { SourceAccount = friend.Account, SourceRoleName = "Friend",
                    TargetPossession = Room, ValidStamp = all.Universe.Stamp / 1000 + 60 } } },
            }));
            // The second invitation must arrive while the first is still shown. It stays valid
            // long enough: with a Stamp of 90000, ValidStamp is 150, which is 60 later than 90.
            game.Run(0.5);
            Press(Key.Y);
            game.RestUntil(() => Reads("invites you home"), () => $"He isn't invited home, and reads {Texts()}");
            Press(Key.N);
            // Two members, the player and his friend, show that Y went to the team and N only to
            // the home.
            game.RestUntil(() => !Reads("invites you home") && TeamManager.MemberList.Count == 2);
            friend.Tell(LogicCmd.SelectPlay, new SelectPlayReq { PlayId = 1 });
            Answer("asked to get ready", static () => TeamManager.IsPlayerReady(1));
            friend.Tell(LogicCmd.TeamQuit, new TeamQuitReq());
            game.RestUntil(static () => TeamManager.MemberList.Count < 2);

            // Three players apply to the team that he leads now. He accepts only the second.
            NetCmd.TeamInvite(new TeamInviteReq { TargetAccount = friend.Account });
            // The friend skips updates until one holds exactly one invitation, and Wait holds up
            // the test until he has accepted it.
            Task.Run(async () =>
            {
                while ((await friend.Next(LogicCmd.UpdateUserLogicData)).TeamData is not { GetInviteList.Count: 1 })
                    continue;
                await friend.Ask(LogicCmd.TeamAcceptInvite, new TeamAcceptInviteReq { SourceAccount = 1 });
            }).Wait();
            game.RestUntil(static () => TeamManager.MemberList.Count == 2);
            using var ann = server.Join("Ann");
            using var ben = server.Join("Ben");
            using var cid = server.Join("Cid");
            var team = 0ul;
            // The applications below use team at once, so this relies on Meet having run the
            // action when it returns.
            server.Meet(1, (all, _) => team = all.Features.Get<Veyra.Server.World.Teams>().Of(1)!.Id);
            foreach (var one in new[] { ann, ben, cid })
                one.Tell(LogicCmd.TeamApply, new TeamApplyReq { TeamId = team });
            // They are asked about in the order in which the server heard them.
            for (HashSet<string> left = ["Ann", "Ben", "Cid"]; left.Count > 0;)
            {
                string? name = null;
                // The condition also stores who is asking. Names already answered are gone from
                // left, so Ann's old question can't be taken for Ben's.
                game.RestUntil(() => Reads("would like to join") && (name = left.FirstOrDefault(IsAsking)) != null,
                    () => $"{string.Join(" and ", left)} apply, and he reads {Texts()}");
                game.Run(0.3);
                Press(name == "Ben" ? Key.Y : Key.N);
                left.Remove(name!);
            }
            game.RestUntil(static () => TeamManager.MemberList.Exists(static one => one.BaseInfo!.RoleName == "Ben"));
            // Gives a wrongly accepted Ann or Cid time to show up in the list before it is
            // compared.
            game.Run(1);
            Assert.Equal(["Ben", "Friend"], TeamManager.MemberList.Select(static one => one.BaseInfo!.RoleName!)
                .Where(static name => name is "Ann" or "Ben" or "Cid" or "Friend").Order());
            NetCmd.TeamDisband(new TeamDisbandReq());
            game.RestUntil(static () => TeamManager.MemberList.Count < 2);
        }

        static bool Reads(string words) => Texts().Contains(words);

        static string Texts() => string.Join(" | ", Labels().Select(static text => text.Text));

        static bool IsAsking(string name) => Labels().Any(text => text.Name == "txt-playerName" && text.Text == name);

        static IEnumerable<Engine.Interface.TextElement> Labels() => Engine.Interface.Roots.Shown.SelectMany(static root => root.Walk())
            .OfType<Engine.Interface.TextElement>().Where(PlayedGame.IsSeen);

        // Presses Y from time to time until the server has the answer.
        void Answer(string what, Func<bool> isDone)
        {
            // The first press comes at the 100th call and the next at the 200th. A press that came
            // before the question is thus made up for later.
            var frames = 0;
            game.RestUntil(() =>
            {
                if (frames++ % 100 == 99)
                    Press(Key.Y);
                return isDone();
            }, () => $"He was {what}, and reads {Texts()}");
        }

        void Take(string offer) => game.RestUntil(() => PlayedGame.Press("btn-hint", offer), () =>
        {
            var offers = PlayerManager.Controller!.PlayerNewInteractComp.Offers.Select(static one => one.Thing.Object.Name);
            return $"'{offer}' isn't offered. The player is at {PlayerManager.PlayerTransform!.Position}, "
                + $"{NetObjectManager.Objects.Count} of {DataManager.NetObject.Count} objects are loaded, "
                + $"these offer something: {string.Join(", ", offers)}";
        });

        // The scene's id alone could be right while it still loads. The launch state, the main
        // display and the absence of the loading panel show that the player can act.
        void AssertIsIn(int scene) =>
            game.RestUntil(() => LaunchManager.GetCurrentState() is Shutdown && SceneManager.MainSceneCfgId == scene
            && MuiPanelOpenTool.IsMainHudShown && !UIManager.TryGetPanel<UIPanel>(PanelEnum.LoadingNew, out _));

        // Down and up each get a step of their own, so the game sees the key held for one step.
        // Conditions that call this therefore advance the game too.
        void Press(Key key)
        {
            foreach (var kind in new[] { InputKind.KeyDown, InputKind.KeyUp })
            {
                Devices.Feed(new InputEvent(kind, (int)key));
                game.Step();
            }
        }
    }
}
