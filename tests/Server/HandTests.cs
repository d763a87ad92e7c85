using Veyra.Protocol;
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
        await bo.Wait(frame => Hand(frame) is { ActiveHandheldCellIndex: >= 0 } hand
            && hand.HandholdList[hand.ActiveHandheldCellIndex].ItemInfo?.PropId > 0);

        // To bare hands, to a place that there isn't, and to another thing.
        foreach (var place in new[] { -1, 9, 2 })
            ada.Tell(SceneCmd.ChangeNowHandhold, new ChangeNowHandholdReq { HandholdCellIndex = place });
        await bo.Wait(frame => Hand(frame) is { ActiveHandheldCellIndex: 2 });
        ada.Tell(SceneCmd.StartUseHandhold, new StartUseHandholdReq { Anim = 1 });
        await bo.Wait(frame => Hand(frame)?.HandholdList[2].Anim == 1);
        ada.Tell(SceneCmd.DestroyHandhold, new DestroyHandholdReq { HandholdCellIndex = 7 });
        ada.Tell(SceneCmd.DestroyHandhold, new DestroyHandholdReq { HandholdCellIndex = 2 });
        foreach (var player in new[] { ada, bo })
            await player.Wait(frame => Hand(frame) is { ActiveHandheldCellIndex: -1 } hand && hand.HandholdList[2].ItemInfo == null);
        ada.Tell(SceneCmd.ChangeNowHandhold, new ChangeNowHandholdReq { HandholdCellIndex = 2 });
        ada.Tell(SceneCmd.ChangeNowHandhold, new ChangeNowHandholdReq { HandholdCellIndex = 1 });
        await bo.Wait(frame => Hand(frame) is { ActiveHandheldCellIndex: 1 });

        EquipmentCompProto? Hand(FrameDataUpdate frame) => frame.Players.Find(player => player.EntityId == scene.EntityId)?.EquipProto;
    }
}
