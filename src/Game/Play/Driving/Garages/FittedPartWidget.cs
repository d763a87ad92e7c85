using Veyra.Config;
using Veyra.Protocol;
using Vehicle = Veyra.World.Vehicles.Vehicle;

namespace Veyra.Play.Driving.Garages;

/// A part that fits the chosen vehicle, or is fitted already.
public sealed class FittedPartWidget : UIWidget<FittedPartWidgetView>
{
    internal void Show(VehicleAppendix part, bool isFitted, Vehicle? vehicle, Action fitted)
    {
        View.nameLabel.text = part.name;
        View.priceLabel.text = isFitted ? Phrase.Of("已安装")
            : $"¥{part.costMaterials.Sum(static id => ConfigLoader.CostMap.GetValueOrDefault(id)?.coinCount ?? 0) / 100}";
        View.fitButton.SetClass("selected", isFitted);
        View.fitButton.SetClass("disable", vehicle == null && !isFitted);
        View.fitButton.onClick = () =>
        {
            if (!isFitted && vehicle.Alive() != null)
                Fit().Forget();
        };

        async Task Fit()
        {
            var answer = await NetCmd.RefitVehicleAppendix(new RefitVehicleAppendixReq { VehicleEntity = vehicle!.NetId, AppendixId = part.id });
            if (!answer.IsOk())
                return;
            AudioManager.PlayPurchaseSound();
            fitted();
        }
    }
}
