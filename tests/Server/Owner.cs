using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>A player on a server that a test steps, and the possessions that his client knows of.</summary>
sealed class Owner(GameServer server, string name) : IDisposable
{
    int heard;
    ulong frame;

    public string Name => name;

    public Player Player { get; private set; } = null!;

    /// <summary>The server's answer when the player entered the current scene.</summary>
    public EnterSceneRes Scene { get; private set; } = null!;

    public Possessions Own { get; private set; } = null!;

    public Citizen Citizen => server.Online[Player.Account].Citizen!;

    /// <summary>Logs in with the player's only role, or creates it.</summary>
    public async Task Enter(bool isNew = false)
    {
        Player = await Player.Login(server, name);
        heard = 0;
        Begin(await Player.EnterCity(isNew ? await Player.Create(name) : 0));
    }

    /// <summary>Enters the scene that the server sends the player to.</summary>
    public async Task Arrive()
    {
        Begin(await Player.HearWhereTo());
        // Loading a scene takes at least one frame.
        server.Step();
        await Player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
    }

    /// <summary>Reads all messages that have arrived.</summary>
    public async Task CatchUp()
    {
        await Player.Ping();
        for (; heard < Player.Count(SceneCmd.UpdateUserData); heard++)
            Own.Hear(await Player.Next(SceneCmd.UpdateUserData));
        if (Citizen.Frame is var last && frame < last)
            await Player.Wait(told =>
            {
                if (told.SceneUnique != Scene.SceneUnique)
                    return false;
                if (told.Players.Find(one => one.EntityId == Scene.EntityId)?.EquipProto is { } hands)
                    Own.Hear(hands);
                return (frame = told.Frame) >= last;
            });
        Own.Hear(await Player.Ask(SceneCmd.VehicleHouseInfoReq, new VehicleHouseInfoReq()));
        Own.Hear(Citizen.Scene is Home ? await Player.Ask(SceneCmd.GetAllPlace, new GetAllPlaceReq()) : null);
    }

    public void Dispose() => Player.Dispose();

    void Begin(EnterSceneRes there)
    {
        (Scene, frame, Own) = (there, 0, new Possessions());
        Own.Hear(there.UserData!);
        Own.Hear(there.SelfInfo!.EquipProto!);
    }
}
