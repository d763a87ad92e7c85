using System.Globalization;
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Inventory;

/// What can be made at a workbench, what it takes, and how many of it.
public sealed class ManufacturePanel : UIPanel<ManufactureView>
{
    const int MostAtOnce = 20;

    (int Product, (int Item, int Count)[] Materials)[] recipes = [];
    Action<int, int>? make;
    FirstLevelButtonWidget? produce;
    int selected, toMakeAmount = 1;

    bool CanMake => selected < recipes.Length && FactureSlotWidget.CanMake(recipes[selected].Materials, toMakeAmount);

    /// Who has chosen hears the product, and how many.
    public void Init((int Product, (int Item, int Count)[] Materials)[] recipes, Action<int, int> make)
    {
        (this.recipes, this.make) = (recipes, make);
        Select(0);
    }

    protected override async Task OnOpen()
    {
        CursorManager.ShowCursor();
        InputManager.EnterMode<CommonUiMode>();
        MuiUtil.ShowBackButton("#FurnitureCraftingStation", Leave);
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(true);
        ListenInput(InputEventId.CommonUIOnEsc, Leave);
        Listen(InventoryEvents.AnyItemUpdate, Refresh);
        View.minusNumberButton.onClick = () => UpdateToMakeAmount(toMakeAmount - 1);
        View.plusNumberButton.onClick = () => UpdateToMakeAmount(toMakeAmount + 1);
        View.accountTextField.On<ValueChangedEvent<string>>(typed => UpdateToMakeAmount(
            int.TryParse(string.Concat(typed.New.Where(char.IsAsciiDigit)), NumberStyles.None, CultureInfo.InvariantCulture, out var amount) ? amount : 1));
        await UIManager.PreloadWidget<FactureSlotWidget>();
        View.factureListGridView.RegisterWidget(static () => UIManager.CreateWidgetSync<FactureSlotWidget>()!, (widget, index) =>
        {
            var slot = (FactureSlotWidget)widget;
            slot.Init(recipes[index].Product, recipes[index].Materials, () => Select(index));
            slot.ToggleSelectedStyle(index == selected);
        });
        View.requiredMaterialsScrollView.RegisterWidget<MaterialSoltWidget>((material, index) =>
            material.Init(recipes[selected].Materials[index], toMakeAmount));
        produce = await UIManager.CreateWidget<FirstLevelButtonWidget>();
        if (produce?.RootElement is not { } button || !HasView)
            return;
        produce.Init(Make);
        produce.SetTexts("#CraftingStationProduce");
        View.produceBtnGroup.Add(button);
    }

    protected override void OnClose()
    {
        InputManager.ExitMode<CommonUiMode>();
        CursorManager.HideCursor();
        MuiUtil.HideBackButton();
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(false);
    }

    protected override void OnClear() => produce?.Clear();

    static void Leave() => UIManager.Close(PanelEnum.Manufacture).Forget();

    void Select(int index)
    {
        selected = index;
        if (index >= recipes.Length)
            return;
        var product = recipes[index].Product;
        var item = ConfigLoader.ItemBaseMap.GetValueOrDefault(product);
        View.factureNameLabel.text = item?.displayName ?? "";
        View.factureIntroductionLabel.text = item?.description ?? "";
        MuiUtil.ShowPicture(View.tipsBotttomBgImage, MuiUtil.GetItemIcon(product)).Forget();
        UpdateToMakeAmount(1);
    }

    void UpdateToMakeAmount(int amount)
    {
        toMakeAmount = Math.Clamp(amount, 1, MostAtOnce);
        View.accountTextField.Value = toMakeAmount.ToString(CultureInfo.InvariantCulture);
        Refresh();
    }

    void Refresh()
    {
        if (selected >= recipes.Length)
            return;
        View.factureListGridView.Refresh(recipes.Length);
        View.requiredMaterialsScrollView.Refresh<MaterialSoltWidget>(recipes[selected].Materials.Length);
        produce?.RootElement?.SetClass("disable", !CanMake);
    }

    void Make()
    {
        if (!CanMake)
            return;
        Leave();
        make?.Invoke(recipes[selected].Product, toMakeAmount);
    }
}
