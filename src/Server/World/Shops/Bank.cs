using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Moves money between the wallet and the bank.</summary>
sealed class Bank : Feature
{
    static readonly ConfigEnum.MoneyType[] sides = [ConfigEnum.MoneyType.Cash, ConfigEnum.MoneyType.BankDeposit];

    public Bank(GameServer server) : base(server)
    {
        Answer(SceneCmd.TranslateMoneyType, Move);
        // Clients can ask for money with this message. It is always refused, since money has to be earned.
        Answer(SceneCmd.AddMoney, static (Citizen _, AddMoneyReq _) => throw new RefusedException("Money is earned.", Refusal.NotOffered));
    }

    void Move(Citizen citizen, TranslateMoneyTypeReq request)
    {
        var (from, to) = ((ConfigEnum.MoneyType)request.SourceMoneyType, (ConfigEnum.MoneyType)request.TargetMoneyType);
        if (from == to || !sides.Contains(from) || !sides.Contains(to) || request.Quantity < 1)
            throw new RefusedException("That is no transfer.", Refusal.NotOffered);
        Server.Features.Get<Ledger>().Change(citizen, goods =>
        {
            goods.Spend(from, request.Quantity);
            goods.Earn(to, request.Quantity);
        });
    }
}
