using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// Coins for a capsule, and something small is in it.
sealed class Capsules : Feature
{
    /// The flag of such a machine.
    const int Machine = ConfigConst.GameplayFlag.ENTITY_UNIT_GAMEPLAY_SHOP_VENDINGMACHINE;

    /// More than what is in them is worth on the average.
    const int Price = 8 * Belongings.Hundredths;

    public Capsules(GameServer server) : base(server) => Answer(SceneCmd.ActMiniGame, Turn);

    NullRes Turn(Citizen citizen, ActMiniGameReq request)
    {
        var machine = Server.Features.Get<Things>().Near(citizen, request.TargetEntity);
        if (!machine.Has(Machine))
            throw new RefusedException("There is no knob.", Refusal.NotOffered);
        var purse = Belongings.PurseOf(citizen, ConfigEnum.MoneyType.Cash);
        if (purse.Quantity < Price)
            throw new RefusedException("He has too little money.", Refusal.TooLittleMoney);
        var belongings = Server.Features.Get<Belongings>();
        var prize = Server.Features.Get<Things>().Draw(machine.Kind.DropGroup, 1)[0];
        Server.Database.Things.Together(() =>
        {
            if (!belongings.Give(citizen, [new MailItem { Id = (uint)prize, Num = 1 }]))
                throw new RefusedException("His bag is full.", Refusal.BagFull);
            purse.Quantity -= Price;
            belongings.Save(citizen);
            return true;
        });
        citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { WalletInfo = citizen.Belongings.WalletInfo });
        return new NullRes();
    }
}
