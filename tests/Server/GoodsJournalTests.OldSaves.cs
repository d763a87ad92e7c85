/*
 * Plays three players through the game and keeps the resulting database as a sample of old saves.
 * Make_the_old_folder runs the steps in a fixed order: first those around goods, then Live, Meet,
 * Play and Leave, which fill the records beside them. Each step builds on what the earlier ones
 * left, such as money, a car or a home. Leave ends with the players gone in different situations,
 * and only then is the server closed and its database copied together with the time of the clock.
 */
using System.Reflection;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;
using Shelves = Veyra.Server.Accounts;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>Makes the data folder for OldSavesTests, with the players of the journal, who do what is stored beside their goods.</summary>
public sealed partial class GoodsJournalTests
{
    /// <summary>
    /// Explicit keeps this out of ordinary runs. It overwrites the kept files in the source tree,
    /// so it should run only when someone asks for it by name.
    /// </summary>
    [Fact(Explicit = true)]
    public async Task Make_the_old_folder()
    {
        (ada, bo, cem) = (new(server, "Ada"), new(server, "Bo"), new(server, "Cem"));
        foreach (var owner in new[] { ada, bo, cem })
        {
            await owner.Enter(isNew: true);
            written[owner] = [];
        }
        await Shop();
        await Appraise();
        await Fight();
        await Make();
        await Drive();
        // The mission number depends on the role, so that no two players win the same one: role 3,
        // for example, gets mission 23.
        foreach (var owner in written.Keys)
            Win(Begin(owner, 20 + (int)owner.Citizen.Role.Id));
        await Live();
        await Meet();
        await Play();
        await Leave();
        await server.DisposeAsync();
        // SQLite keeps recent writes in the -wal file until they are moved into the database. Only
        // when that file is gone does accounts.db alone hold everything, so the copy must wait for
        // this check.
        Assert.False(File.Exists(Path.Combine(folder, "accounts.db-wal")));
        var kept = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "../../../../tests/Server/OldSaves"));
        File.Copy(Path.Combine(folder, "accounts.db"), Path.Combine(kept.FullName, "accounts.db"), overwrite: true);
        // The time comes from the test's clock, not from the machine, and the O format keeps it
        // exact.
        File.WriteAllText(Path.Combine(kept.FullName, "Time.txt"), $"{clock.GetUtcNow():O}");
    }

    /// <summary>Letters, a team, shops with few goods, finds on shelves, and what lies on the ground.</summary>
    async Task Meet()
    {
        foreach (var owner in written.Keys)
        {
            Earn(owner, 50_000_00);
            // Gives each player a different amount: role 1 gets 800, role 2 gets 900, role 3 gets
            // 1000.
            server.Features.Get<Levels>().Add(owner.Citizen, 700 + 100 * (int)owner.Citizen.Role.Id);
            server.Features.Get<Letters>().Send(owner.Citizen.Role.Id,
                new OwnersLetter { Number = 7, Title = owner.Name, Text = "Thank you!", Gift = new() { [10000] = 100, [Tin] = 2 } });
            await owner.Player.Ask(LogicCmd.GetAllMails, new MailBoxReq());
        }
        // Leaves the letters in different states: Ada has collected one, Bo has only read one, and
        // Cem has collected one and then deleted it.
        Assert.True((await ada.Player.Ask(SceneCmd.CollectMailReq, new CollectMailReq { Mailid = 1 })).Succ);
        Assert.True((await bo.Player.Ask(LogicCmd.ReadMailReq, new ReadMailReq { Mailid = 2 })).Succ);
        Assert.True((await cem.Player.Ask(SceneCmd.CollectMailReq, new CollectMailReq { Mailid = 2 })).Succ);
        Assert.True((await cem.Player.Ask(LogicCmd.DelMailReq, new DelMailReq { Mailid = 2 })).Succ);

        // These are set on the object itself, past any request, so Save has to follow or they
        // wouldn't be stored here.
        ada.Citizen.Belongings.SalonStoreUnlockedInfo = new() { UnlockedItems = { 5202, 5203 } };
        ada.Citizen.Belongings.ContactInfo!.ContactRelationInfo.Add(new ContactRelationProto { ContactId = 3, Favorability = 20 });
        server.Features.Get<Belongings>().Save(ada.Citizen);

        ada.Player.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = cem.Player.Account });
        await cem.Player.Ask(LogicCmd.TeamAcceptInvite, new TeamAcceptInviteReq { SourceAccount = ada.Player.Account });

        foreach (var counter in OldSavesTests.Counters(server))
        {
            Stand(ada, counter.Place);
            await ada.Player.Ask(SceneCmd.PurchaseGood, new PurchaseGoodReq
                { ShopEntity = counter.Entity, PurchaseList = { new PurchaseGoodItem { GoodIndex = 2, PurchaseNum = 1 } } });
        }

        // One watch carries a price of its own, 333, and the next is a plain one, so the shelves
        // get things that differ although their PropId is the same.
        var price = new AttributeProto { Key = ConfigConst.GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_PRICE, CurrentValue = 333 };
        var watch = new NormalItemProto { PropId = Watch, Quantity = 1, Attributes = { price } };
        server.Features.Get<Belongings>().GiveBack(cem.Citizen, watch);
        Give(cem, (Watch, 1));
        await cem.CatchUp();
        var shelves = await cem.Player.Ask(SceneCmd.GetAllPlace, new GetAllPlaceReq());
        for (var i = 0; i < 3; i++)
        {
            // Each placing changes the bag. Cem has to catch up before the cell of the next watch
            // is looked up.
            await cem.CatchUp();
            await cem.Player.Ask(SceneCmd.PlaceHouseItem,
                new PlaceHouseItemReq { ContainerEntity = shelves.PointList[i].Entity, SourceBackpackIndex = cem.Own.CellOf(Watch) });
        }

        await ada.CatchUp();
        await Ask(ada, SceneCmd.DropItem, new DropItemReq { SourceCellIndex = ada.Own.CellOf(Tin), Quantity = 1 });
        // Takes a thing that has something to drop and a pause, but lacks the WOOD1 flag. First
        // throws if the city has none.
        var crate = server.Universe.City.Entities.All<Thing>().First(static thing => thing.Kind.DropGroup > 0 && thing.Kind.Pause > 0
            && !thing.Has(ConfigConst.GameplayFlag.ENTITY_UNIT_GAMEPLAY_SCENEOBJECT_WOOD1));
        server.Features.Get<Things>().Open(ada.Citizen, crate);
    }

    /// <summary>Missions, stunts and trouble.</summary>
    async Task Play()
    {
        Win(Begin(bo, 3));
        Begin(bo, 1, stage: 2);
        // It is noted how far he has come when he leaves.
        bo.Dispose();
        await bo.Enter();
        server.Step(30);
        // The run must have outlasted Bo's leaving and coming back. Otherwise Of gives null and
        // this line throws.
        server.Features.Get<Runs>().Of(bo.Citizen.Role.Id)!.Fail("#Mission_Lost");
        server.Step(6);

        var car = server.Universe.City.Entities.All<Veyra.Server.World.Vehicle>()
            .First(car => car.State.OwnerInfo?.OwnerRole == bo.Citizen.Role.Id);
        Stand(bo, car.Place + new Vector3(0, 0, 2));
        await bo.Player.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car.Entity });
        foreach (var stunt in new[] { GameEvent.Leap, GameEvent.PassBy, GameEvent.Leap })
        {
            server.Step(30);
            // Makes the car look fast without driving it: 6 in 0.2 seconds is 30 a second, the
            // same as the pace noted. The notes come after the step, so that they are fresh when
            // the stunt is reported.
            car.Pace.Note(car.Place, 30, server.Universe.Now - 0.2);
            car.Pace.Note(car.Place + new Vector3(6, 0, 0), 30, server.Universe.Now);
            bo.Player.Tell(SceneCmd.UploadGameEvent, new UploadGameEventReq { Event = stunt, Duration = 1 });
        }
        car.Vitals.Hurt(new Harm(HarmKind.Crash, 300));
        await bo.Player.Ask(SceneCmd.OffVehicle, new OffVehicleReq());
        server.Step(60);

        // Bo turns the mode on and off again, as Active is false when left out. Cem's stays on, so
        // both cases are in the saves.
        bo.Player.Tell(SceneCmd.ChangePassiveMode, new ChangePassiveModeReq { Active = true });
        bo.Player.Tell(SceneCmd.ChangePassiveMode, new ChangePassiveModeReq());
        cem.Player.Tell(SceneCmd.ChangePassiveMode, new ChangePassiveModeReq { Active = true });
    }

    /// <summary>
    /// Starts a mission at the given stage and lets the server step before the run is returned. The
    /// owner must be in the game, and a mission that doesn't start gives null.
    /// </summary>
    MissionRun Begin(Owner owner, int mission, int stage = 1)
    {
        server.Features.Get<Missions>().Begin(mission, owner.Citizen, stage);
        server.Step(6);
        return server.Features.Get<Runs>().Of(owner.Citizen.Role.Id)!;
    }

    void Win(MissionRun run)
    {
        // End isn't public, so it is found by its name. Renaming it or changing its parameters
        // breaks this only when it runs, not when it is built.
        typeof(MissionRun).GetMethod("End", BindingFlags.Instance | BindingFlags.NonPublic)!.Invoke(run, [RunResult.Won, ""]);
        server.Step(6);
    }

    /// <summary>One in the street, where a mission that she has won isn't paid yet, one in the midst of a loot run, one at home.</summary>
    async Task Leave()
    {
        var quest = server.Tables.WorldQuest.Values.First();
        Stand(ada, quest.acceptPosition);
        await ada.Player.Ask(SceneCmd.AcceptWorldQuest, new AcceptWorldQuestReq { QuestCfgId = quest.id });
        server.Features.Get<Missions>().Begin(2, ada.Citizen);
        // The run is fetched while Ada is still there and won after she has gone, so that its pay
        // is left waiting. Her role number is noted before she leaves for the same reason: it is
        // needed afterwards.
        var run = server.Features.Get<Runs>().Of(ada.Citizen.Role.Id)!;
        await ada.Player.Ask(SceneCmd.SetCrimeWantedLevel, new SetCrimeWantedLevelReq { WantedLevel = 2 });
        var role = ada.Citizen.Role.Id;
        ada.Dispose();
        server.Step(6);
        Win(run);
        // From the time when such things had a place of their own.
        var coffee = new HandholdCellProto { ItemInfo = new NormalItemProto { PropId = 103, Quantity = 1 } };
        new Shelves.Shelf<EquipmentCompProto>(server.Database, "hands").Put(role, new EquipmentCompProto { HandholdList = { coffee } });

        await bo.Player.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1 });
        // Updates without match data count as not ready and are passed over, until one says Ready.
        while ((await bo.Player.Next(LogicCmd.UpdateUserLogicData)).MatchInfo?.State?.State != MatchStateProto.Ready)
            continue;
        bo.Player.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        await bo.Arrive();
        server.Step(6);
        // Bo leaves without ending his run, so the saves show him in the middle of it.
        bo.Dispose();
        cem.Dispose();
    }
}
