using Veyra.Config;
using Veyra.Protocol;
using Vehicle = Veyra.World.Vehicles.Vehicle;

namespace Veyra.Play.Driving.Garages;

/// <summary>Delivers and repairs the player's vehicles after asking for confirmation.</summary>
static class VehicleService
{
    internal static GlobalDataComp? Clock => PlayerManager.Controller.Alive()?.GetComp<GlobalDataComp>();

    /// <summary>Full seconds until the next delivery is possible.</summary>
    internal static int Pause => (int)MathF.Ceiling(Clock?.CallVehicleCDTime ?? 0);

    /// <summary>Returns the text of a button that orders a delivery. It says when one is possible.</summary>
    internal static string Offer(int pause) => pause > 0 ? Phrase.Of("{0}秒后运送", pause) : Phrase.Of("运送");

    internal static void AskToBring(PersonalVehicleInfo vehicle, Action brought)
    {
        if (vehicle.IsInUse)
        {
            MuiUtil.Refuse("#您正在使用您的个人载具");
            return;
        }
        if (vehicle.IsDead || Pause > 0)
            return;
        Ask(Phrase.Of("是否要将 {0} 运送到附近？", vehicle.Name), () =>
        {
            if (Clock?.CheckCanCallCar() == true)
                Bring(vehicle, brought).Forget();
            else
                MuiUtil.Refuse("#当前区域无法送达");
        });
    }

    internal static void AskToMend(PersonalVehicleInfo vehicle, Action mended) =>
        Ask(Phrase.Of("是否花费 {0} 来修复 {1}？", $"¥{vehicle.Fee}", vehicle.Name), () => Mend(vehicle, mended).Forget());

    /// <summary>Shows the price and asks for confirmation. The server refuses the sale while somebody sits in the vehicle.</summary>
    internal static void AskToSell(PersonalVehicleInfo vehicle, Action sold) =>
        Ask(Phrase.Of("是否以 {0} 的价格出售 {1}？", $"¥{vehicle.Worth}", vehicle.Name), () => Sell(vehicle, sold).Forget());

    /// <summary>Buys and installs a part. Returns false if the server refuses this; the player has then seen the reason.</summary>
    internal static async Task<bool> Fit(Vehicle vehicle, VehicleAppendix part)
    {
        if (vehicle.Alive() == null)
            return false;
        var request = new RefitVehicleAppendixReq { VehicleEntity = vehicle.NetId, AppendixId = part.id };
        if (!(await NetCmd.RefitVehicleAppendix(request)).IsOk())
            return false;
        AudioManager.PlayPurchaseSound();
        return true;
    }

    /// <summary>Asks a question, on the phone if it is in use.</summary>
    static void Ask(string question, Action answer)
    {
        if (MuiPhoneTool.IsOpen)
            PhonePopUpDefaultPanel.Ask(question, answer).Forget();
        else
            PopupManager.Show(new PopupInfoConfirm(question, () =>
            {
                answer();
                PopupManager.Hide();
            }, PopupManager.Hide));
    }

    /// <summary>Requests the delivery. The server chooses the position, and reports the reason if it refuses.</summary>
    static async Task Bring(PersonalVehicleInfo vehicle, Action brought)
    {
        var player = PlayerManager.PlayerTransform!;
        var answer = await NetCmd.CallUpVehicle(new CallUpVehicleReq
        {
            UniqueId = vehicle.UniqueId, Location = (player.Position + player.Forward * 3).ToNetVec3(), Rotation = new(),
        });
        if (!answer.IsOk())
            return;
        Clock?.SetCallVehicleCDTime(ConfigLoader.Setting!.callVehicleCd);
        AudioManager.Play2DAudio("Vo_CarDeliver_Success");
        MuiUtil.ShowNotification("#我已经把车送过来了。那我就先回去喽。", true);
        brought();
    }

    static async Task Sell(PersonalVehicleInfo vehicle, Action sold)
    {
        if (!(await NetCmd.SellVehicle(new SellVehicleReq { VehicleUnique = vehicle.UniqueId })).IsOk())
            return;
        AudioManager.PlayPurchaseSound();
        MuiUtil.ShowNotification("#载具已售出", true);
        sold();
    }

    static async Task Mend(PersonalVehicleInfo vehicle, Action mended)
    {
        var answer = await NetCmd.InsuranceVehicle(new InsuranceVehicleReq { VehicleUnique = vehicle.UniqueId });
        if (!answer.IsOk())
            return;
        MuiUtil.ShowNotification("#载具已修复", true);
        mended();
    }
}
