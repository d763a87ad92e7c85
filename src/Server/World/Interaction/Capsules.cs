using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// Coins for a capsule, and something small is in it.
sealed class Capsules : Feature
{
    /// The flag of such a machine.
    const int Machine = ConfigConst.GameplayFlag.ENTITY_UNIT_GAMEPLAY_SHOP_VENDINGMACHINE;

    /// More than what is in them is worth on the average.
    const int Price = 8 * Ledger.Hundredths;

    public Capsules(GameServer server) : base(server) => Answer(SceneCmd.ActMiniGame, Turn);

    NullRes Turn(Citizen citizen, ActMiniGameReq request)
    {
        var machine = Server.Features.Get<Things>().Near(citizen, request.TargetEntity);
        if (!machine.Has(Machine))
            throw new RefusedException("There is no knob.", Refusal.NotOffered);
        Server.Features.Get<Ledger>().Change(citizen, goods =>
        {
            goods.Spend(ConfigEnum.MoneyType.Cash, Price);
            goods.Add(Server.Features.Get<Things>().Draw(machine.Kind.DropGroup, 1)[0]);
        });
        return new NullRes();
    }
}
