using Veyra.Config;

namespace Veyra.Play.Driving.Garages;

/// <summary>A part that is installed in the selected vehicle, or that fits it.</summary>
public sealed class FittedPartWidget : UIWidget<FittedPartWidgetView>
{
    /// <summary>Returns the price of a part in yuan.</summary>
    internal static long PriceOf(VehicleAppendix part) => part.costMaterials
        .Sum(static id => ConfigLoader.CostMap.GetValueOrDefault(id)?.coinCount ?? 0) / 100;

    internal void Show(VehicleAppendix part, bool isFitted, bool isChosen, Action? clicked)
    {
        View.nameLabel.text = part.name;
        View.priceLabel.text = isFitted ? Phrase.Of("已安装") : $"¥{PriceOf(part)}";
        View.fitButton.SetClass("selected", isChosen);
        View.fitButton.SetClass("disable", clicked == null);
        View.fitButton.onClick = clicked;
    }
}
