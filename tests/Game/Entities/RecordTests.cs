/*
 * Checks the records that mirror protocol messages: what they take over, which signals they send
 * and in which order, and what is left after Dispose. The first test finds the record types by
 * reflection and treats them all alike. The others create one record with IData.Create, pass it a
 * few messages through UpdateData and compare the texts that its listeners wrote into a list, so
 * that order and silence are checked as well.
 */
using System.Collections;
using System.Reflection;
using ProtocolTests;
using Veyra.Config;
using Veyra.Protocol;

namespace GameTests;

public class RecordTests
{
    /// <summary>Every kind of record copies all fields of its message, and is empty when it is used again.</summary>
    [Fact]
    public void Records_take_over_messages_and_are_reused_empty()
    {
        // The loader returns nothing for whatever it is asked, so the records are tested without
        // config data.
        ConfigLoader.RegLoader(static _ => []);
        // Gives each message a different seed and also counts the records that were tested.
        var seed = 0;
        var faults = new List<string>();
        foreach (var type in typeof(BaseData).Assembly.GetTypes()
            .Where(static type => type.IsSubclassOf(typeof(IData)) && !type.IsAbstract))
        {
            // Records that mirror no message are skipped. For the others, the type argument of
            // IMirrors<> tells which message to make.
            if (type.GetInterfaces()
                .FirstOrDefault(static one => one.IsGenericType && one.GetGenericTypeDefinition() == typeof(IMirrors<>)) is not { } mirror)
                continue;
            // The standard of emptiness is built by the constructor and not by Create, so it can't
            // be a reused record.
            var fresh = Tell(Activator.CreateInstance(type)!);
            // The type is known only at run time, so dynamic picks the fitting InitData and
            // UpdateData. The lookup by name needs Create to have no overloads, else GetMethod
            // throws.
            dynamic record = typeof(IData).GetMethod("Create")!.MakeGenericMethod(type).Invoke(null, null)!;
            var message = new Filler(seed++, 1).Fill(mirror.GenericTypeArguments[0]);
            record.InitData((dynamic)message);
            if (type != typeof(HouseData) && Tell(record) == fresh)
                faults.Add($"{type.Name} takes over nothing from its message");
            // Repeating a message, updating with null and disposing twice must all pass without an
            // exception and still leave the record empty.
            record.UpdateData((dynamic)message);
            record.UpdateData(null);
            record.Dispose();
            record.Dispose();
            if (Tell(record) != fresh)
                faults.Add($"{type.Name} keeps {Tell(record)} instead of {fresh}");
        }
        // Without this check the test would pass even if the search found no records.
        Assert.True(seed > 80, $"Only {seed} records were found.");
        // Faults are collected rather than asserted one by one, so a single run names all the
        // types concerned.
        Assert.Equal([], faults);

        // Turns the public properties into a text that can be compared. Lists count by their
        // length, because two empty lists are different objects. IsDisposed is left out, since it
        // differs after Dispose.
        static string Tell(object record) => string.Join(" ", record.GetType().GetProperties(BindingFlags.Public | BindingFlags.Instance)
            .Where(static property => property.Name != nameof(IData.IsDisposed))
            .Select(property =>
                $"{property.Name}={(property.GetValue(record) is ICollection list ? list.Count : property.GetValue(record))}"));
    }

    [Fact]
    public void Listeners_of_a_player_get_changes_of_his_parts_first()
    {
        var heard = new List<string>();
        var message = new PlayerDataUpdate
        {
            EntityId = 7, Status = new(), PersonStatus = new() { VehicleSeatIndex = 1 },
            BaseInfo = new() { Name = "Ada", PartList = { new() { PartId = 1, ItemId = 10 }, new() { PartId = 2, ItemId = 20 } } },
        };
        var player = IData.Create<PlayerData>();
        player.InitData(message);
        var shirt = player.BaseInfo!.PartList[1];
        // Registered before the player's own listener, yet called after it, as the expected order
        // below shows.
        player.BaseStatus!.Listen<bool>(DataSignalType.Dead, dead => heard.Add($"himself {dead}"));
        player.Listen<bool>(DataSignalType.Dead, dead => heard.Add($"dead {dead}"));
        // Takes no argument, while the signal is sent with a bool, so it is never called.
        player.Listen(DataSignalType.Dead, () => heard.Add("of another form"));
        player.Listen<uint, uint>(DataSignalType.VehicleSeatIndexUpdate, (old, now) => heard.Add($"seat {old} {now}"));
        player.Listen<Dictionary<int, AvatarPartData>>(DataSignalType.AvatarPartListUpdate,
            parts => heard.Add($"wears {string.Join(' ', parts.Values.Select(static part => part.ItemId))}"));

        player.UpdateData(message);
        // The same message again reports only the clothes; the unchanged death and seat stay
        // silent.
        Assert.Equal(["wears 10 20"], heard);
        heard.Clear();
        player.UpdateData(new PlayerDataUpdate
        {
            EntityId = 8, Status = new() { IsDead = true }, PersonStatus = new() { VehicleSeatIndex = 2, HideEntity = 5 },
            BaseInfo = new() { PartList = { new() { PartId = 1, ItemId = 11 } } },
        });
        // Part 2 is missing from the message and so is taken off. The seat signal carries the old
        // and the new value.
        Assert.Equal(["wears 11", "dead True", "himself True", "seat 1 2"], heard);
        // Part 1 got another item, but its record was updated in place, so references to it stay
        // valid.
        Assert.Same(shirt, player.BaseInfo.PartList[1]);
        player.UpdateData(new PlayerDataUpdate { EntityId = 8, PersonStatus = new() });
        // HideEntity isn't set in the last message, so the 5 from the message before remains.
        Assert.Equal((8ul, 5ul), (player.EntityId, player.PersonStatus!.HideSceneObjectId));
    }

    [Fact]
    public void Abilities_report_additions_changes_and_removals()
    {
        var heard = new List<string>();
        var data = IData.Create<GASData>();
        // These signals carry an int key and the effect signals below a ulong id; a listener must
        // have the form of its signal to be called.
        foreach (var signal in new[]
            { DataSignalType.GASAttributeAdd, DataSignalType.GASAttributeUpdate, DataSignalType.GASAttributeRemove,
                DataSignalType.GASGameplayFlagAdd, DataSignalType.GASGameplayFlagIncrease, DataSignalType.GASGameplayFlagRemove,
                DataSignalType.GASBehaviorAdd })
            data.Listen<int>(signal, key => heard.Add($"{signal} {key}"));
        foreach (var signal in new[] { DataSignalType.GASEffectAdd, DataSignalType.GASEffectStartStage, DataSignalType.GASEffectEndStage,
            DataSignalType.GASEffectRemove })
            data.Listen<ulong>(signal, id => heard.Add($"{signal} {id}"));

        data.UpdateData(new GASProto
        {
            AttributeList = { new() { Key = 1 } }, GameplayFlagList = { new() { Flag = 2, Stack = 1 } },
            EffectList = { new() { UniqueId = 3, PassedStageList = { 1001 } } },
            BehaviorList = { new() { UniqueId = 4 } }, ContextList = { new() { SelfId = 4, CfgId = 40 } },
        });
        // Stage 1001 is reported as the start of the effect. Behaviour 4 is reported as 40, the
        // CfgId of the context whose SelfId is 4.
        Assert.Equal(["GASAttributeAdd 1", "GASGameplayFlagAdd 2", "GASEffectAdd 3", "GASEffectStartStage 3", "GASBehaviorAdd 40"], heard);
        heard.Clear();
        data.UpdateData(new GASProto { AttributeList = { new() { Key = 1 } }, GameplayFlagList = { new() { Flag = 2, Stack = 3 } },
            EffectList = { new() { UniqueId = 3, PassedStageList = { 1002 } } } });
        // The attribute is reported although only its key was sent again. The flag's stack rose
        // from 1 to 3, and stage 1002 counts as the end.
        Assert.Equal(["GASAttributeUpdate 1", "GASGameplayFlagIncrease 2", "GASEffectEndStage 3"], heard);
        heard.Clear();
        data.UpdateData(new GASProto { GameplayFlagList = { new() { Flag = 2 } } });
        // Attribute and effect are gone because the message doesn't list them; the flag is listed,
        // but without a stack, which also removes it.
        Assert.Equal(["GASAttributeRemove 1", "GASGameplayFlagRemove 2", "GASEffectRemove 3"], heard);
    }

    [Fact]
    public void An_empty_cell_of_the_belt_keeps_its_place()
    {
        var heard = new List<string>();
        var belt = IData.Create<EquipmentCompData>();
        belt.Listen<int, WeaponData>(DataSignalType.WeaponListAdd, (slot, weapon) => heard.Add($"+{slot} {weapon.WeaponCfgId}"));
        belt.Listen<int, WeaponData>(DataSignalType.WeaponListRemove, (slot, weapon) => heard.Add($"-{slot} {weapon.WeaponCfgId}"));
        belt.UpdateData(new() { WeaponList = { Cell(1), Cell(2), Cell(3) } });
        belt.UpdateData(new() { WeaponList = { Cell(0), Cell(2) } });
        // Weapon 2 stays in its slot and is silent. Removals are reported from the last slot to
        // the first.
        Assert.Equal(["+0 1", "+1 2", "+2 3", "-2 3", "-0 1"], heard);
        // The emptied slot 0 stays as null, so weapon 2 keeps index 1, while the missing slot at
        // the end is cut off.
        Assert.Equal([null, 2], belt.WeaponList.Select(static weapon => weapon?.WeaponCfgId));

        // Number 0 makes a cell without a weapon.
        static WeaponCellInfo Cell(int weapon) => weapon == 0 ? new() : new() { Weapon = new() { WeaponId = weapon, WeaponType = 1 } };
    }

    [Fact]
    public void A_zone_team_ends_with_a_message_without_it()
    {
        var heard = new List<string>();
        var team = IData.Create<SceneTeamData>();
        team.Listen(DataSignalType.UpdateZoneTeam, () => heard.Add("update"));
        team.Listen(DataSignalType.ExitZoneTeam, () => heard.Add("exit"));
        var inZone = new SceneTeamProto
            { TeamInfo = new() { TeamId = 3 }, ZoneTeamInfo = new() { MemberList = { new() { MemberEntityId = 1 } } } };
        // Repeated messages are silent: two equal ones give one update, and two empty ones give
        // one exit.
        foreach (var message in new[] { inZone, inZone, new(), new() })
            team.UpdateData(message);
        Assert.Equal(["update", "exit"], heard);
        // TeamInfo still holds the old id 3, so only IsInTeam tells whether the team exists.
        Assert.Equal((false, 3ul), (team.IsInTeam, team.TeamInfo!.TeamId));
    }
}
