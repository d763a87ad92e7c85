using Veyra.NetModule;
using Veyra.Server;

namespace ServerTests;

public sealed class HandTests : IDisposable
{
    readonly ServerOptions options = new(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0 };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task Everybody_sees_what_is_held_and_used_up()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        var scene = await ada.EnterCity(await ada.Create("Ada"));
        await bo.EnterCity(await bo.Create("Bo"));
        await bo.Wait(frame => Hand(frame) is { ActiveHandheldCellIndex: 0 } hand && hand.HandholdList[0].ItemInfo?.PropId > 0);

        ada.Tell(ModuleCmd.Scene, 1944, new StartUseHandholdReq { Anim = 1 });
        await bo.Wait(frame => Hand(frame)?.HandholdList[0].Anim == 1);
        ada.Tell(ModuleCmd.Scene, 1942, new DestroyHandholdReq { HandholdCellIndex = 7 });
        ada.Tell(ModuleCmd.Scene, 1942, new DestroyHandholdReq());
        foreach (var player in new[] { ada, bo })
            await player.Wait(frame => Hand(frame) is { ActiveHandheldCellIndex: -1 } hand && hand.HandholdList[0].ItemInfo == null);

        EquipmentCompProto? Hand(FrameDataUpdate frame) => frame.Players.Find(player => player.EntityId == scene.EntityId)?.EquipProto;
    }
}
