/*
 * Starts a server on a copy of a stored database and turns what it finds into text lines, which
 * must equal those in Owned.txt. Open does one such pass: it reads the city and the last visits
 * first, then logs the players in one after another and describes each from the server's state and
 * the client's messages. The test makes two passes over the same folder, so the second one reads
 * what the first has saved.
 */
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>
/// Opens a data folder of an earlier server, which stored the messages of that time. One of its players is in the street, one in a loot
/// run, and one at home.
/// </summary>
public sealed class OldSavesTests : IDisposable
{
    static readonly string known = Path.Combine(AppContext.BaseDirectory, "../../../../tests/Server/OldSaves");
    /// <summary>
    /// Each name is used both to search for the role and to log in, and the order is that of the
    /// lines in Owned.txt.
    /// </summary>
    static readonly string[] names = ["Ada", "Bo", "Cem"];

    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;

    public OldSavesTests() => File.Copy(Path.Combine(known, "accounts.db"), Path.Combine(folder, "accounts.db"));

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task Players_keep_everything_from_an_older_data_folder()
    {
        var owned = File.ReadAllLines(Path.Combine(known, "Owned.txt"));
        var found = await Open();
        // Written before the comparison, so that the whole list can be read when an assertion
        // fails.
        File.WriteAllLines(Path.Combine(AppContext.BaseDirectory, "../../../OldSaves.txt"), found);
        Assert.Equal(owned, found);
        Assert.Equal(owned.Where(IsSame), (await Open()).Where(IsSame));

        // The time of the last visit has changed, since the test has logged the players in.
        static bool IsSame(string line) => !line.Contains("last seen");
    }

    /// <summary>Returns the counters of the two shops with a limited stock.</summary>
    internal static IEnumerable<Thing> Counters(GameServer server) =>
        new[] { "7002", "7005" }.Select(kind => server.Universe.City.Entities.All<Thing>().First(thing => thing.Kind.Guid == kind));

    /// <summary>Starts the server, and returns a line for each thing that the city and the players have.</summary>
    async Task<List<string>> Open()
    {
        // The clock starts at the stored time in both passes, so remaining times such as ChangesAt
        // minus Now don't depend on the day of the test.
        var clock = new TurningClock(DateTimeOffset.Parse(File.ReadAllText(Path.Combine(known, "Time.txt"))));
        await using var server = await GameServer.Start(new ServerOptions(folder) { GamePort = 0, WebPort = 0 }.SteppedBy(clock));
        // A ChangesAt of double.MaxValue would give no useful remaining time, so such things are
        // left out. The ordinal sort makes the lines independent of the order of the entities.
        var lines = server.Universe.City.Entities.All<Thing>().Where(static thing => thing.ChangesAt < double.MaxValue)
            .Select(thing => $"City, {thing.Kind.Name} {thing.Item} of {thing.DroppedBy} at {thing.Place:0.0}: "
                + $"{thing.ChangesAt - server.Universe.Now:0} s").Order(StringComparer.Ordinal).ToList();
        // This needs its own loop before the logins, since a login changes the time that is read
        // here.
        foreach (var name in names)
        {
            var person = server.Features.Get<Veyra.Server.World.People>().Describe(server.Roles.Search(name, 1)[0]);
            lines.Add($"{name}, last seen: {DateTimeOffset.FromUnixTimeSeconds(person.LastOnlineTime):u}");
        }
        foreach (var name in names)
        {
            // At the end of each pass through the loop, Dispose waits for the player to leave the
            // city before the next one logs in.
            using var owner = new Owner(server, name);
            await owner.Enter();
            // In the street, a player is paid for a mission that he has won, and continues one that he has begun.
            server.Step(60);
            // Own only knows the messages that have been read, so this must come after the steps
            // and before Describe.
            await owner.CatchUp();
            // The parts are evaluated from left to right. TakeFinds moves items, so it comes last,
            // after the bag and the state have been described.
            string[] all = [.. owner.Own.Describe().Select(static line => $"{line.Key}: {line.Value}"), .. Describe(server, owner),
                .. await LettersOf(owner), .. await (owner.Citizen.Scene is Home ? TakeFinds(owner) : LookAround(server, owner))];
            lines.AddRange(all.Select(line => $"{name}, {line}"));
        }
        return lines;
    }

    static string[] Describe(GameServer server, Owner owner)
    {
        // Mixes two moments: citizen and features are read now, after the steps, while told is the
        // answer from entering the scene.
        var (citizen, role, told, features) = (owner.Citizen, owner.Citizen.Role.Id, owner.Scene.UserData!, server.Features);
        var (standing, level) = (citizen.State.WantedStatusInfo!, citizen.State.StatisticsInfo!);
        var done = server.Tables.Missions.All.Keys.Where(mission => features.Get<Missions>().HasDone(role, mission)).Order();
        var (leaps, nearMisses, exhausts) = features.Get<Stunts>().CountsOf(role);
        var run = features.Get<Runs>().Of(role);
        var job = told.WorldQuestInfo?.QuestInfo;
        var doors = job?.QuestInfo?.Pizza?.PizzaPositionList.Select(static door => door.CfgId) ?? [];
        var team = features.Get<Teams>().Of(owner.Player.Account)?.Describe();
        var members = team?.MemberList.Select(static one => $"{one.MemberNumber} {one.BaseInfo!.RoleName} since {one.JoinStamp}") ?? [];
        var friends = told.ContactInfo!.ContactRelationInfo.Select(static one => $"{one.ContactId}={one.Favorability}");
        var wheel = told.CommonWheel!.WheelList[0].SlotList.Select(static slot => $"{slot.SlotCfgId}={slot.BackpackCellIndex}");
        // A null value becomes empty text, so each player gets the same eleven lines. Without a
        // run, for instance, "plays:" is followed by blanks only.
        return
        [
            $"is in: {citizen.Scene.GetType().Name}",
            $"standing: wanted {standing.WantedLevel}, passive {standing.PassiveMode} until {standing.CdEndTime}",
            $"level: {level.RoleLevel}, {level.RoleExp} points, earned {level.TreasureEarn}",
            $"stunts: {leaps} leaps, {nearMisses} near misses, {exhausts} exhausts",
            $"missions: {string.Join(' ', done)}",
            $"plays: {run?.Mission.Number} {run?.Stages[0].What.missionID}",
            $"contacts: {string.Join(' ', told.ContactInfo.ContactInfo.Select(static one => one.ContactId).Order())}",
            $"friends: {string.Join(' ', friends)}",
            $"job: {job?.QuestCfgId} {string.Join(' ', doors)}",
            $"wheel: {string.Join(' ', wheel)}",
            $"team: {team?.TeamLeader} {string.Join(", ", members)}",
        ];
    }

    static async Task<IEnumerable<string>> LettersOf(Owner owner) =>
        (await owner.Player.Ask(LogicCmd.GetAllMails, new MailBoxReq())).Mails.Select(static letter =>
            $"letter {letter.Mailid} of {letter.SendTime}: {letter.Title}, {letter.Content}, {letter.MailStateMask}, "
            + $"{string.Join(' ', letter.Items.Select(static item => $"{item.Id} x {item.Num}"))} until {letter.Exipire}");

    /// <summary>Takes each item from its shelf to read its properties, and puts it back.</summary>
    static async Task<List<string>> TakeFinds(Owner owner)
    {
        var lines = new List<string>();
        foreach (var find in (await owner.Player.Ask(SceneCmd.GetAllPlace, new GetAllPlaceReq())).ItemList)
        {
            await owner.Player.Ask(SceneCmd.RecyclePlaceItem, new RecyclePlaceItemReq
                { HouseId = find.HouseId, ItemUnique = find.UniqueId });
            // The bag in Own shows the item, and CellOf finds its cell, only after the server's
            // update has been read.
            await owner.CatchUp();
            lines.Add($"with find {find.UniqueId}: {owner.Own.Describe()["bag"]}");
            // The item has to go back into the same container, or the second pass would find
            // another state.
            await owner.Player.Ask(SceneCmd.PlaceHouseItem, new PlaceHouseItemReq
                { ContainerEntity = find.UniqueId, SourceBackpackIndex = owner.Own.CellOf(find.ItemId) });
            await owner.CatchUp();
        }
        return lines;
    }

    /// <summary>
    /// The teleport goes straight to the scene on the server, without a message from the client;
    /// the goods come through an ordinary request.
    /// </summary>
    static async Task<List<string>> LookAround(GameServer server, Owner owner)
    {
        var lines = new List<string>();
        foreach (var counter in Counters(server))
        {
            owner.Citizen.Scene.Teleport(owner.Citizen, counter.Place);
            var goods = (await owner.Player.Ask(SceneCmd.GetShopGoodList, new GetShopGoodListReq { ShopEntity = counter.Entity })).ItemList;
            lines.Add($"at counter {counter.Kind.Guid}: {string.Join(' ', goods.Select(static good => $"{good.GoodId} x {good.AllNum}"))}");
        }
        return lines;
    }
}
