/*
 * Checks that moving between scenes keeps neither memory nor player controllers. The local
 * function Travel has the server send the player to the room and back to the city, and returns the
 * managed heap after a full collection. The first journey sets the baseline, and the tenth may
 * exceed it by a twentieth: 200 MB allows 210.
 */
using Engine.Assets;
using Engine.Drawing;
using Engine.Sound;
using Veyra.Play.Start;

namespace FlowTests;

public class ManyScenesTests
{
    readonly List<WeakReference> bodies = [];

    [Fact]
    public void Ten_changes_of_scene_use_no_more_memory_than_one()
    {
        const int city = 1, room = 2;
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build())) { Beside = server };
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        game.Run(seconds: 15);
        var first = Travel();
        for (var i = 0; i < 8; i++)
            Travel();
        var last = Travel();
        Console.WriteLine($"{first >> 20} MB after the first journey, {last >> 20} MB after the tenth");
        Assert.InRange(last, 0, first * 21 / 20);
        // Each journey makes new bodies for the player.
        Assert.Equal(1, bodies.Count(static body => body.IsAlive));

        long Travel()
        {
            foreach (var scene in new[] { room, city })
            {
                server.Send(scene);
                // Stays at MaxValue until the new scene is ready, so the wait can't end before
                // four seconds after the arrival.
                var arrival = double.MaxValue;
                game.RestUntil(() =>
                {
                    // Pictures are released when the next frame is drawn, and sounds when audio is mixed.
                    Graphics.DrawFrame();
                    Sounds.Update(default, System.Numerics.Quaternion.Identity);
                    if (arrival == double.MaxValue && LaunchManager.GetCurrentState() is Shutdown && SceneManager.MainSceneCfgId == scene)
                        arrival = Time.Now;
                    return Time.Now > arrival + 4;
                });
                // A weak reference doesn't keep its controller alive, so the count above shows
                // what else still holds one.
                bodies.Add(new(PlayerManager.Controller));
            }
            return GC.GetTotalMemory(forceFullCollection: true);
        }
    }
}
