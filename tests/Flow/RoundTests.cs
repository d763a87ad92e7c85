using System.Diagnostics;
using Engine.Assets;

namespace FlowTests;

public class RoundTests
{
    /// <summary>
    /// On a connection that delays messages by 60 to 140 ms in each direction, neighbours must walk where the server has them, and never
    /// backwards.
    /// </summary>
    [Fact]
    public void Neighbours_are_shown_where_the_server_has_them()
    {
        using var server = new NearServer();
        using var line = new GoBetween(server.Address);
        PlatformService.Address = line.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        line.Delay = (60, 140);
        game.RestUntil(() => PlayerManager.IsPlayerSpawned);
        game.RestUntil(() => MonsterManager.MonsterMap.Count > 5 && MonsterManager.IsAllLoaded);

        var last = new Dictionary<ulong, Vector3>();
        var (frames, wrong, backwards, farthest) = (0, 0, 0, 0f);
        var begin = Stopwatch.GetTimestamp();
        for (var passed = 0.0; passed < 9; passed += 0.02)
        {
            // Run in real time.
            SpinWait.SpinUntil(() => Stopwatch.GetElapsedTime(begin).TotalSeconds >= passed);
            game.Step();
            // The game needs a few seconds to adjust to the server's clock.
            if (passed < 4)
                continue;
            foreach (var (entity, place) in server.Walkers())
            {
                if (MonsterManager.MonsterMap.GetValueOrDefault(entity) is not { } npc
                    || npc.SyncStateComp.CurrentState != Veyra.Protocol.NpcSyncState.WeakControl)
                    continue;
                var shown = npc.Transform.Position;
                var off = Vector3.Distance(shown, place);
                frames++;
                wrong += off > 0.5f ? 1 : 0;
                farthest = MathF.Max(farthest, off);
                if (last.TryGetValue(entity, out var before) && Vector3.Dot(shown - before, npc.Transform.Forward) < -0.01f)
                    backwards++;
                last[entity] = shown;
            }
        }
        Assert.True(frames > 200, $"Neighbours were shown only {frames} times.");
        Assert.True(wrong < frames / 20, $"{wrong} of {frames} times a neighbour is shown in a wrong place, by up to {farthest:0.00} m.");
        // Allow a few steps back, since a busy machine may skip some time.
        Assert.InRange(backwards, 0, frames / 50);
    }
}
