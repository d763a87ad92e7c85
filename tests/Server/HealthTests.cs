/*
 * Checks which damage the server accepts from a player's game, for falls and for police shots, and
 * how a dead player comes back. One player uploads the reports, and the frames of both are
 * searched for her health. Reports that must be ignored go first, so the first new value of health
 * also proves that they had no effect. The table of respawn points has to be written before the
 * server starts with that folder.
 */
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;
using static Veyra.Config.ConfigConst;

namespace ServerTests;

public sealed class HealthTests : IDisposable
{
    readonly ServerOptions options = new(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0 };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task Falls_hurt_and_a_player_who_dies_respawns_nearby()
    {
        // Lies inside the data folder, so Dispose deletes it as well.
        var places = Directory.CreateDirectory(Path.Combine(options.DataFolder, "packages")).FullName;
        // The first point is far from the other two, which are one unit apart. The check after the
        // respawn accepts just the last of them, by its X of -101.
        Write(Path.Combine(places, RespawnPoints.GetFileName()), new Vector3(300, 1, 300), new Vector3(-100, 1, -222),
            new Vector3(-101, 1, -222));
        await using var server = await GameServer.Start(options with { PackageFolder = places });
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        var scene = await ada.EnterCity(await ada.Create("Ada"));
        var other = await bo.EnterCity(await bo.Create("Bo"));

        // Ignored: damage for another player, negative damage, a height that isn't a number, and too many falls in one message.
        Fall(new FallData { Entity = other.EntityId, Damage = 30, Height = 9 });
        Fall(new FallData { Entity = scene.EntityId, Damage = -30, Height = 9 });
        Fall(new FallData { Entity = scene.EntityId, Damage = 30, Height = float.NaN });
        // One fall too many makes the whole message void: if 50 of the 51 counted, health would
        // drop to 50 before the next fall.
        ada.Tell(SceneCmd.Action, Upload([.. Enumerable.Repeat(new FallData { Entity = scene.EntityId, Damage = 1, Height = 9 }, 51)]));
        Fall(new FallData { Entity = scene.EntityId, Damage = 40, Height = 10 });
        // Frames without health or with the full 100 are skipped. The next value has to be 100 -
        // 40 = 60, so an ignored report that counted would show here.
        foreach (var player in new[] { ada, bo })
            Assert.Equal(60, Told(await player.Wait(frame => Told(frame) is not (null or 100))));
        // She is still alive, so the request to respawn must be refused.
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.Reborn, new RebornReq())).Kind);

        // The damage exceeds the 60 that are left. Health must stop at 0 and not become -48.
        Fall(new FallData { Entity = scene.EntityId, Damage = 108, Height = 11.3f });
        await bo.Wait(frame => Told(frame) == 0);
        await ada.Wait(frame => Of(frame)?.Status is { IsDead: true });
        var alive = (await ada.Ask(SceneCmd.Reborn, new RebornReq())).PlayerInfo!;
        Assert.Equal((-101, false, 100), (alive.Transform!.Position!.X, alive.Status!.IsDead, HealthOf(alive)));
        await bo.Wait(frame => Of(frame)?.Status is { IsDead: false });

        void Fall(FallData fall) => ada.Tell(SceneCmd.Action, Upload(fall));
        PlayerDataUpdate? Of(FrameDataUpdate frame) => frame.Players.Find(player => player.EntityId == scene.EntityId);
        // Null means that the frame says nothing about health, which the waits must not confuse
        // with 0, the value of a dead player.
        double? Told(FrameDataUpdate frame) => Of(frame) is { GasInfo: not null } player ? HealthOf(player) : null;
    }

    [Fact]
    public async Task Police_shots_hurt_only_the_reporting_player_and_no_faster_than_guns_fire()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        var scene = await ada.EnterCity(await ada.Create("Ada"));
        var other = await bo.EnterCity(await bo.Create("Bo"));

        // Ignored: damage for another player, too much damage and negative damage. Of the other shots, which arrive at the same time, only
        // two count.
        var place = scene.SelfInfo!.Transform!.Position!;
        var upload = new ActionReq { Action = new() };
        // Damage of 10 is accepted and 11 is too much. Nine accepted shots would leave 10 health,
        // but two leave 80.
        foreach (var (entity, damage) in new[] { (other.EntityId, 5), (scene.EntityId, 11),
            (scene.EntityId, -5) }.Concat(Enumerable.Repeat((scene.EntityId, 10), 9)))
            upload.HitData.Add(new HitData
                { TargetEntity = entity, Damage = damage, FirePosition = new() { X = place.X + 20, Y = place.Y + 1, Z = place.Z } });
        // All twelve hits travel in one message, so they share one time of arrival. Health of 80
        // and exactly two hits must then appear in the same frame, fired from 20 units away along
        // X, with a tolerance for rounding.
        ada.Tell(SceneCmd.Action, upload);
        // Both players see where the shots came from.
        foreach (var player in new[] { ada, bo })
            await player.Wait(frame =>
                frame.Players.Exists(hurt => hurt.EntityId == scene.EntityId && hurt.GasInfo != null && HealthOf(hurt) == 80)
                && frame.Event.Count(what => what.Hit is { HitType: 1, HitPosition: { } hit, FirePosition: { } from } shot
                    && shot.TargetEntity == scene.EntityId && MathF.Abs(from.X - hit.X - 20) < 0.1f) == 2);
        // Going from 80 to 79 proves that no further shot was counted later, and that the limit
        // for shots doesn't hold up a fall.
        ada.Tell(SceneCmd.Action, Upload(new FallData { Entity = scene.EntityId, Damage = 1, Height = 9 }));
        await ada.Wait(frame => frame.Players.Exists(player => player.EntityId == scene.EntityId
            && player.GasInfo != null && HealthOf(player) == 79));
    }

    static ActionReq Upload(params ReadOnlySpan<FallData> falls)
    {
        var upload = new ActionReq { Action = new() };
        foreach (var fall in falls)
            upload.FallData.Add(fall);
        return upload;
    }

    /// <summary>
    /// Needs a player with GasInfo and throws without it, so those who read frames test for it
    /// first.
    /// </summary>
    static double HealthOf(PlayerDataUpdate player) =>
        player.GasInfo!.AttributeList.Find(static attribute =>
            attribute.Key == GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT)!.CurrentValue;

    /// <summary>Writes a table of respawn points in the builder's format.</summary>
    static void Write(string file, params Vector3[] places)
    {
        // The table has no header and no count: the records simply follow each other until the end
        // of the file.
        using var table = new BinaryWriter(File.Create(file));
        for (var id = 1; id <= places.Length; id++)
        {
            table.Write(id);
            table.Write(1);
            // Each record has two numbers and two vectors, the second all zero: 8 + 24 = 32 bytes,
            // or 96 for three points.
            foreach (var vector in new[] { places[id - 1], default })
            {
                table.Write(vector.X);
                table.Write(vector.Y);
                table.Write(vector.Z);
            }
        }
    }
}
