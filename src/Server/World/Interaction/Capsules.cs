using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Sells capsules with a small random item from machines.</summary>
sealed class Capsules : Feature
{
    /// <summary>Gameplay flag that marks an object as a capsule machine.</summary>
    const int Machine = ConfigConst.GameplayFlag.ENTITY_UNIT_GAMEPLAY_SHOP_VENDINGMACHINE;

    /// <summary>Price of a capsule in hundredths of a yuan. It is more than the average value of the content.</summary>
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
