/*
 * Drives the city in frames. Live keeps the pace and calls Tick, which under door first collects
 * the news of the loaded citizens and then sends each of them a message of his own. Appear opens
 * this stream with the full state; later frames carry changes, and full states only of those who
 * come into sight. Once a second changed roles are handed over, and Write stores them outside the
 * lock.
 */
using System.Numerics;
using Engine;
using static Veyra.Gameplay.Config.ConfigConst;
using Veyra.NetModule;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// Thirty times a second each player hears what has changed around him.
sealed partial class City
{
    const int FramesPerSecond = 30;
    const float Sight = 200;

    /// In frames. All else about the time can be worked out from the frames between.
    const int TimeInterval = 10 * FramesPerSecond, SaveInterval = FramesPerSecond;

    /// <summary>
    /// Also the most armour. Full states show everybody with 100 of 100 health and 0 of 100 armour.
    /// </summary>
    const double FullHealth = 100;

    /// <summary>
    /// One message, refilled for each receiver. Use it only under door, from Begin to Push without
    /// a break.
    /// </summary>
    readonly FrameDataUpdate update = new();
    ulong frame;
    Task writing = Task.CompletedTask;
    /// <summary>
    /// True while storing fails, so that a lasting failure is logged once and not every second. A
    /// success resets it.
    /// </summary>
    bool isForgetful;

    async Task Live()
    {
        var length = clock.TimestampFrequency / FramesPerSecond;
        var due = clock.GetTimestamp();
        while (!closing.IsCancellationRequested)
        {
            // Counted from the schedule, not from the last frame, so a slow frame is made up for
            // by shorter waits. After a lag of more than a second due jumps to the present, and
            // the missed frames are dropped.
            due += length;
            var late = clock.GetTimestamp() - due;
            // The empty continuation swallows the cancellation: closing ends the loop through its
            // condition, after one last Tick.
            if (late < 0)
                await Task.Delay(clock.GetElapsedTime(0, -late), clock, closing.Token).ContinueWith(static _ => { }, TaskScheduler.Default);
            else if (late > clock.TimestampFrequency)
                due += late;
            try
            {
                Tick();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, "A frame of the city");
            }
        }
    }

    void Tick()
    {
        lock (door)
        {
            frame++;
            // A pass of its own, since the messages below also contain the news of others, which
            // must be complete before the first is built.
            foreach (var citizen in citizens.Values)
                if (citizen.IsLoaded && citizen.HasNews(frame))
                    citizen.CollectNews(frame);
            foreach (var citizen in citizens.Values)
                if (citizen.IsLoaded)
                    Tell(citizen);
            // Leaves the whole method, so Write starts at most once in 30 frames. If the last one
            // still runs, that turn is skipped.
            if (frame % SaveInterval != 0)
                return;
            foreach (var citizen in citizens.Values)
                if (citizen.Saved != citizen.Role)
                    roles.Save(citizen.Saved = citizen.Role);
        }
        // The frames don't wait for the disk.
        if (writing.IsCompleted)
            writing = Task.Run(Write);
    }

    /// From now on he gets frames, and others see him.
    internal void Appear(Citizen citizen)
    {
        lock (door)
        {
            citizen.IsLoaded = true;
            // Begin counts up before it sends, so his first frame is number 1.
            citizen.Frame = 0;
            // Without this, those he saw earlier would reach him as changes only, not whole.
            citizen.Seen.Clear();
            Begin(citizen);
            update.NewTime = day.Now;
            update.Players.ApplyOneData(All(citizen));
            AddOthers(citizen);
            citizen.Session.Push(ModuleCmd.Scene, 1013, update);
        }
    }

    void Tell(Citizen to)
    {
        Begin(to);
        if (frame % TimeInterval == 0)
            update.NewTime = day.Now;
        AddOthers(to);
        // People come into sight at 200 metres but leave it at about 219 (the root of 200 * 200 *
        // 1.2), so that nobody flickers at the edge.
        foreach (var seen in to.Seen)
            if (!citizens.TryGetValue(seen, out var other) || Vector3.DistanceSquared(other.Role.Place, to.Role.Place) > Sight * Sight * 1.2f)
                update.RemoveEntity.Add(seen);
        // Once forgotten here, somebody who returns is sent whole again.
        foreach (var gone in update.RemoveEntity)
            to.Seen.Remove(gone);
        to.Session.Push(ModuleCmd.Scene, 1012, update);
    }

    void Begin(Citizen to)
    {
        update.Clear();
        (update.Frame, update.SceneUnique, update.NowServerStamp) = (++to.Frame, SceneUnique, Stamp);
    }

    void AddOthers(Citizen to)
    {
        if (to.HasOwnNews(frame))
            update.Players.ApplyOneData(to.OwnNews);
        foreach (var other in citizens.Values)
        {
            if (other == to || !other.IsLoaded || Vector3.DistanceSquared(other.Role.Place, to.Role.Place) > Sight * Sight)
                continue;
            // Add is true only for those he doesn't see yet.
            if (to.Seen.Add(other.Entity))
                update.Players.ApplyOneData(All(other));
            else if (other.HasNews(frame))
                update.Players.ApplyOneData(other.News);
        }
    }

    void Write()
    {
        try
        {
            roles.Write();
            day.Save();
            isForgetful = false;
        }
        catch (Exception exception)
        {
            if (!isForgetful)
                Log.Exception(exception, "What happens in the city can't be stored");
            isForgetful = true;
        }
    }

    /// Where he stands is in Transform; from his first step on MoveInfo also tells what he does there.
    static PlayerDataUpdate All(Citizen citizen)
    {
        return new PlayerDataUpdate
        {
            EntityId = citizen.Entity, Transform = citizen.Move.Transform, BaseInfo = InfoOf(citizen.Role), Action = citizen.Action ?? new(), Status = new BaseStatus(), PersonStatus = new PersonStatusInfo(),
            EquipProto = citizen.Equipment, MoveInfo = citizen.Moves,
            StatisticsInfo = new StatisticsInfo { RoleLevel = 1 }, WantedStatusInfo = citizen.Standing, TeamInfo = new SceneTeamProto(),
            GasInfo = new GASProto
            {
                AttributeList =
                {
                    Attribute(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX, FullHealth), Attribute(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, FullHealth),
                    Attribute(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_MAX, FullHealth), Attribute(GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_CURRENT, 0),
                },
            },
        };

        static AttributeProto Attribute(int key, double value) => new() { Key = key, BaseValue = value, CurrentValue = value };
    }

    static HumanBaseInfo InfoOf(Role role)
    {
        var info = new HumanBaseInfo { Id = role.AccountId, RoleId = role.Id, Name = role.Name, Gender = (uint)role.Gender };
        foreach (var (part, item) in role.Parts)
            info.PartList.Add(new AvatarPart { PartId = part, ItemId = item });
        return info;
    }
}
