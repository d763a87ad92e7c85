using Veyra.Protocol;
using Veyra.Server.World;

namespace FlowTests;

/// <summary>Turns the server's clock forward, which would disturb other tests in the same game.</summary>
public class GrudgeTests
{
    /// <summary>
    /// Another player strikes this one. While nobody is wanted that hurts nobody. Otherwise the struck player may strike back for a minute,
    /// and the game knows it as well as the server.
    /// </summary>
    [Fact]
    public void A_player_knows_whom_he_may_strike_back() => SharedGame.Play(static (game, server) =>
    {
        using var dora = server.Join("Dora");
        var (place, role) = (PlayerManager.PlayerTransform!.Position + Vector3.UnitX, 0ul);
        server.Meet(dora.Account, (_, citizen) =>
        {
            citizen.Scene.Teleport(citizen, place);
            role = citizen.Role.Id;
        });
        game.RestUntil(() => PedManager.GetPedNetIdByRoleId(role) != 0);
        var (own, her) = (PlayerManager.Controller!.NetId, PedManager.PedList[PedManager.GetPedNetIdByRoleId(role)]);
        Strike();
        AssertMayStrike(false);

        server.Meet(1, static (all, citizen) => all.Features.Get<PassiveMode>().Blame(citizen));
        game.RestUntil(() => Hostility.MayHurt(her));
        Strike();
        server.Meet(1, static (all, citizen) => all.Features.Get<PassiveMode>().Pardon(citizen));
        game.RestUntil(static () => DataManager.Player!.WantedStatusData!.WantedStatusLevel == 0);
        AssertMayStrike(true);

        for (var passed = 0; passed < 65; passed += 5)
        {
            server.Clock.Turn(TimeSpan.FromSeconds(5));
            dora.Ping().Wait();
            game.Run(0.3);
        }
        AssertMayStrike(false);

        void Strike()
        {
            dora.Tell(SceneCmd.KeyFrameEventCollision,
                new KeyFrameEventCollisionReq { OwnerEntity = her.NetId, CollisionEntity = own, KeyFrameName = "Attack1" });
            dora.Ping().Wait();
            game.Run(1);
        }

        void AssertMayStrike(bool expected)
        {
            var may = false;
            server.Meet(dora.Account, (_, citizen) => may = Health.MayHurt(own, citizen));
            Assert.Equal((expected, expected, !expected), (may, Hostility.MayHurt(her), Hostility.IsTruce(her)));
        }
    });
}
