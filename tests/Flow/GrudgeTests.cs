using Veyra.Protocol;
using Veyra.Server.World;

namespace FlowTests;

/// <summary>Turns the server's clock forward, which would disturb other tests in the same game.</summary>
public class GrudgeTests
{
    /// <summary>
    /// Another player strikes this one. That hurts only somebody who is wanted, who may then strike back for a minute. The police of the
    /// player's own streets don't allow him to attack others, but harm to people of the city does, until it is forgiven. Whoever has
    /// turned off fights is safe, and the game says so. It always knows all this as well as the server.
    /// </summary>
    [Fact]
    public void A_player_knows_whom_he_may_strike_back() => SharedGame.Play(static (game, server) =>
    {
        using var dora = server.Join("Dora");
        var (own, her) = (PlayerManager.Controller!.NetId, Approach(game, server, dora));
        Strike();
        AssertMayStrike(false);

        NetCmd.SetCrimeWantedLevel(new SetCrimeWantedLevelReq { WantedLevel = 1 }).Forget();
        game.RestUntil(static () => Stars == 1);
        AssertMayStrike(false);
        server.Meet(1, static (all, citizen) => all.Features.Get<PassiveMode>().Blame(citizen));
        game.RestUntil(() => Hostility.MayHurt(her));
        AssertMayStrike(true);
        foreach (var isPeaceful in new[] { true, false })
        {
            dora.Tell(SceneCmd.SetHostileRelationPeacefulState, new PeacefulStateReq { PeacefulState = isPeaceful });
            game.RestUntil(() => Hostility.MayHurt(her) != isPeaceful);
            StrikeBack();
            Assert.Equal(isPeaceful, PlayedGame.IsRead("This player doesn't take part in fights."));
            game.Run(4);
        }
        PassAMinute();
        Assert.Equal(1, Stars);
        AssertMayStrike(false);

        Strike();
        server.Meet(1, static (all, citizen) => all.Features.Get<PassiveMode>().Pardon(citizen));
        game.RestUntil(static () => Stars == 0);
        AssertMayStrike(true);
        PassAMinute();
        AssertMayStrike(false);

        foreach (var isPassive in new[] { true, false })
        {
            NetCmd.ChangePassiveMode(new ChangePassiveModeReq { Active = isPassive }).Forget();
            game.RestUntil(() => DataManager.Player!.WantedStatusData!.PassiveMode == isPassive);
            StrikeBack();
            Assert.Equal(isPassive, PlayedGame.IsRead("You can't hurt other players in peaceful mode."));
            game.Run(4);
        }

        void StrikeBack()
        {
            PlayerManager.CollectLocalHitDamageInfo(
                new DamageInfo(own, AttackerType.Player, 0, 0, default, default, HitKinds.Fist, her.NetId, 0, 0));
            game.Run(0.3);
        }

        void PassAMinute()
        {
            for (var passed = 0; passed < 65; passed += 5)
            {
                server.Clock.Turn(TimeSpan.FromSeconds(5));
                dora.Ping().Wait();
                game.Run(0.3);
            }
        }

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

    [Fact]
    public void Team_mates_are_safe_until_one_leaves_the_team() => SharedGame.Play(static (game, server) =>
    {
        using var cleo = server.Join("Cleo");
        var her = Approach(game, server, cleo);
        server.Meet(cleo.Account, static (all, citizen) => all.Features.Get<PassiveMode>().Blame(citizen));
        game.RestUntil(() => Hostility.MayHurt(her));
        cleo.Tell(LogicCmd.TeamInvite, new TeamInviteReq { TargetAccount = 1 });
        game.RestUntil(() =>
        {
            NetCmd.TeamAcceptInvite(new TeamAcceptInviteReq { SourceAccount = cleo.Account }).Forget();
            return !Hostility.MayHurt(her);
        });
        cleo.Tell(LogicCmd.TeamQuit, new TeamQuitReq());
        game.RestUntil(() => Hostility.MayHurt(her));
    });

    static long Stars => DataManager.Player!.WantedStatusData!.WantedStatusLevel;

    /// <summary>Teleports another player beside this one, and returns the body that the game shows.</summary>
    static PedController Approach(PlayedGame game, NearServer server, ServerTests.Player player)
    {
        var (place, role) = (PlayerManager.PlayerTransform!.Position + Vector3.UnitX, 0ul);
        server.Meet(player.Account, (_, citizen) =>
        {
            citizen.Scene.Teleport(citizen, place);
            role = citizen.Role.Id;
        });
        game.RestUntil(() => PedManager.GetPedNetIdByRoleId(role) != 0);
        return PedManager.PedList[PedManager.GetPedNetIdByRoleId(role)];
    }
}
