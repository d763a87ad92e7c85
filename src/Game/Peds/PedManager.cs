/*
 * Creates, moves and removes the other players as the server's frames tell. Take starts a Spawn
 * for an unknown id, passes moves to those who are ready and disposes of those who left. The entry
 * in peds ties this to the asynchronous Spawn: removing it is how a spawn under way learns that it
 * is no longer wanted.
 */
using Engine;
using Veyra.Framework.Core;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Veyra.MLogRuntime;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

/// The other players around, as the server's frames have them.
public sealed class PedManager : BaseManager<PedManager>
{
    /// <summary>
    /// By entity id. A null value means that his body is still loading.
    /// </summary>
    static readonly Dictionary<ulong, PedController?> peds = [];

    public static void Take(FrameDataUpdate frame)
    {
        foreach (var player in frame.Players)
        {
            if (player.EntityId == PlayerManager.Controller?.NetId)
                continue;
            if (!peds.TryGetValue(player.EntityId, out var known))
            {
                // Both parts are needed to place him. Until a frame brings them he stays unknown,
                // and the next one is tried again.
                if (player is { BaseInfo: not null, Transform: not null })
                    Spawn(player).Forget();
            }
            else if (known.Alive() is { } ped && player.MoveInfo is { MoveList.Count: > 0 } moves)
                foreach (var move in moves.MoveList)
                    if (move.Transform is { } place)
                        ped.Take(place);
        }
        // For somebody still loading there is only the null entry to remove; Spawn finds it
        // missing and destroys the body.
        foreach (var gone in frame.RemoveEntity)
            if (peds.Remove(gone, out var ped))
                ped.Alive()?.Dispose();
    }

    public static void ClearAll()
    {
        foreach (var ped in peds.Values)
            ped.Alive()?.Dispose();
        // Also makes spawns that still wait for their body give up.
        peds.Clear();
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var ped in peds.Values)
            ped.Alive()?.Tick(deltaTime);
    }

    protected override void OnLateUpdate()
    {
        foreach (var ped in peds.Values)
            ped.Alive()?.LateTick();
    }

    /// He may be gone again before his body is there. The message is only good until the first wait.
    static async Task Spawn(PlayerDataUpdate update)
    {
        var data = IData.Create<PlayerData>();
        data.InitData(update);
        // Entered before the wait, so that the next frame doesn't spawn him a second time.
        peds[data.EntityId] = null;
        var body = await LoaderManager.InstantiateAsync(data.Gender == 1 ? "People/Sam.prefab" : "People/Ida.prefab", data.Position, Angles.ToRotation(data.EulerAngles), Vector3.One, null);
        if (body == null || !peds.ContainsKey(data.EntityId))
        {
            body?.Destroy();
            return;
        }
        body.Name = $"Ped_{data.EntityId}";
        body.Tag = "Ped";
        var ped = body.Add<PedController>();
        await ped.Init(data);
        // Replaces the null only after Init, so that ticks and moves don't reach a player whose
        // components are still missing.
        peds[data.EntityId] = ped;
        MLog.Info?.Log(LogModule.Player + data.Name + " is here");
    }
}
