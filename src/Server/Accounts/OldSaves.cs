using Veyra.Protocol;
using Veyra.Server.World;

namespace Veyra.Server.Accounts;

/// <summary>
/// Converts data that earlier servers stored as protocol messages into the records of today. Those servers used whichever message came
/// close, so some fields held something other than their names say.
/// </summary>
static partial class OldSaves
{
    /// <summary>Conversions by the name of the shelf.</summary>
    static readonly Dictionary<string, Func<byte[], object?>> readers = new()
    {
        ["before-runs"] = Reader(static (UserDataProto old) => new BeforeRun(GoodsOf(old))),
        ["gifts"] = Reader(static (ClothingBackpackProto old) => new HadGifts([.. old.OwnedClothingItems])),
        ["hands"] = Reader(static (EquipmentCompProto old) =>
            new WaitingThings([.. old.HandholdList.Select(static place => place.ItemInfo?.PropId ?? 0)])),
        ["letters"] = Reader(static (MailBoxRsp old) => new LetterBox([.. old.Mails.Select(LetterOf)])),
        ["levels"] = Reader(static (StatisticsInfo old) => new Progress(old.RoleLevel, old.RoleExp, old.TreasureEarn)),
        ["mission-times"] = Reader(static (TaskChainListproto old) =>
            new BestTimes(old.NowTaskChainList.ToDictionary(static race => race.TaskChainId, static race => race.NowTaskId))),
        ["missions"] = Reader<TaskChainListproto>(MissionsOf),
        ["seen"] = Reader(static (UserBaseProto old) => new LastSeen(old.LastOnlineTime)),
        ["standings"] = Reader(static (WantedStatusProto old) => new PoliceRecord(old.WantedLevel, old.PassiveMode, old.CdEndTime)),
        ["stock"] = Reader(static (GetShopGoodListRes old) => new Stock(old.LastRefreshTime,
            [.. old.ItemList.Select(static good => new StockedGood(good.GoodId, good.AllNum))])),
        ["stunts"] = Reader(static (GASProto old) =>
            new StuntCounts(CountOf(old, GameEvent.Leap), CountOf(old, GameEvent.PassBy), CountOf(old, GameEvent.EatTailpipeGas))),
        ["teams"] = Reader(static (TeamInfoProto old) => new StoredTeam(old.TeamLeader, [.. old.MemberList
            .Select(static member => new StoredMember(member.BaseInfo?.RoleId ?? 0, member.MemberNumber, member.JoinStamp))])),
        ["things"] = Reader<FrameDataUpdate>(ThingsOf),
    };

    /// <summary>Returns the record that replaces this message; null if the message is damaged.</summary>
    /// <param name="shelf">Name of the shelf.</param>
    /// <param name="message">Serialised message.</param>
    /// <param name="find">Returns what the same owner has on another shelf.</param>
    internal static object? Read(string shelf, byte[] message, Func<string, byte[]?> find) =>
        shelf == "belongings" ? GoodsOf(message, find) : readers[shelf](message);

    static T? Read<T>(byte[]? bytes) where T : class, PbObj, new()
    {
        var message = new T();
        return bytes != null && message.Unmarshal(bytes, 0, bytes.Length) == 0 ? message : null;
    }

    static Func<byte[], object?> Reader<T>(Func<T, object?> convert) where T : class, PbObj, new() =>
        bytes => Read<T>(bytes) is { } message ? convert(message) : null;

    static Letter LetterOf(Mail old)
    {
        const uint read = 1, collected = 2, deleted = 4;
        return new Letter(old.Title ?? "", old.Content ?? "", old.SendTime, old.Exipire)
        {
            OwnersNumber = old.Baseid, Gift = old.Items.ToDictionary(static item => item.Id, static item => item.Num),
            IsRead = (old.MailStateMask & read) != 0, IsCollected = (old.MailStateMask & collected) != 0,
            IsDeleted = (old.MailStateMask & deleted) != 0,
        };
    }

    /// <summary>
    /// Converts the stored missions. In old messages, <c>FinishedTaskList</c> held the money and experience that were still to be paid, and
    /// <c>NowTaskId</c> the time at which the current stage began.
    /// </summary>
    static MissionRecord MissionsOf(TaskChainListproto old)
    {
        var open = old.NowTaskChainList.FirstOrDefault();
        return new MissionRecord
        {
            Won = [.. old.FinishedTaskChainList],
            Open = open is { NowStageId: > 0 } ? new(open.TaskChainId, open.NowStageId, open.NowTaskId) : null,
            Unpaid = open?.FinishedTaskList is [var money, var experience] ? new(open.TaskChainId, money, experience) : null,
        };
    }

    /// <summary>Converts things on the ground. In old messages, entries without an item stood for opened crates.</summary>
    static LeftThings ThingsOf(FrameDataUpdate old)
    {
        var left = new LeftThings([], []);
        foreach (var one in old.ObjectList)
        {
            if (one is not { Transform: { Position: { } position, Rotate: { } turn }, PlantInfo: { } times, EditorInfo: { } what })
                continue;
            if (what.AssetFlagId > 0)
                left.Lying.Add(new(what.AssetFlagId, Scene.Of(position), turn.Y, times.UpdateTimeStamp));
            else
                left.Opened.Add(new(Scene.Of(position), times.UpdateTimeStamp));
        }
        return left;
    }

    static int CountOf(GASProto old, GameEvent stunt) => (int)(old.AttributeList.Find(count => count.Key == (int)stunt)?.CurrentValue ?? 0);
}
