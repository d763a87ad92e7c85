using Veyra.Config;

namespace Veyra.Play.Driving.Garages;

/// A part that fits the chosen vehicle, or is fitted already.
public sealed class FittedPartWidget : UIWidget<FittedPartWidgetView>
{
    /// In whole units.
    internal static long PriceOf(VehicleAppendix part) => part.costMaterials.Sum(static id => ConfigLoader.CostMap.GetValueOrDefault(id)?.coinCount ?? 0) / 100;

    internal void Show(VehicleAppendix part, bool isFitted, bool isChosen, Action? clicked)
    {
        View.nameLabel.text = part.name;
        View.priceLabel.text = isFitted ? Phrase.Of("已安装") : $"¥{PriceOf(part)}";
        View.fitButton.SetClass("selected", isChosen);
        View.fitButton.SetClass("disable", clicked == null);
        View.fitButton.onClick = clicked;
    }
}
