/*
 * Filters recipes by theme and condition, and keeps one of them selected with an amount to make.
 * Init uses the view, so the panel must be open before it is called. A choice in a filter list
 * runs Filter, which leads to Select, UpdateToMakeAmount and Refresh in turn; Refresh redraws from
 * the fields. The produce button closes the screen and passes the product and amount to the
 * callback, which has to do the making, as no materials are taken here.
 */
using System.Globalization;
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Inventory;

/// <summary>The workbench's screen: what can be made, the materials for it, and how many to make.</summary>
public sealed class ManufacturePanel : UIPanel<ManufactureView>
{
    const string All = "#CraftingStationNone", Favorites = "CraftingFavorites";

    /// <summary>
    /// Filter tests these by index: 0 lets everything through, 1 asks for enough materials and 2
    /// for a favorite. Keep the order in step with it.
    /// </summary>
    static readonly string[] conditions = [All, "#CraftingStationCanMake", "#CraftingStationFavorite"];

    /// <summary>Ids of the products that the player has marked. Stored on this device.</summary>
    readonly HashSet<string> favorites = [.. PlayerPrefsUtil.GetStringValue(Favorites, "").Split('|')];

    /// <summary>
    /// The first array has all recipes from Init; the second has those that pass the filters, and
    /// the grid's indices refer to it.
    /// </summary>
    CraftRecipe[] recipes = [], shown = [];
    string[] themes = [];
    Action<int, int>? make;
    FirstLevelButtonWidget? produce;
    FactureNavOptionsWidget? tab, condition;
    CraftRecipe? selected;
    int currentTab, currentCondition, toMakeAmount = 1;

    /// <summary>
    /// Shows the recipes. <paramref name="make"/> is called with the product's id and the amount when the player decides to make it.
    /// </summary>
    public async Task Init(CraftRecipe[] recipes, Action<int, int> make)
    {
        (this.recipes, this.make) = (recipes, make);
        // All comes first, so index 0 means no filter by theme. Recipes with the themes A, B, A
        // give All, A, B.
        themes = [All, .. recipes.Select(static recipe => recipe.Theme).Distinct()];
        // Runs before the filter lists are created, so the recipes don't have to wait for them to
        // load.
        Filter();
        tab = await AddNav(themes, index => currentTab = index);
        condition = await AddNav(conditions, index => currentCondition = index);
    }

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        MuiUtil.ShowBackButton("#FurnitureCraftingStation", Leave);
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(true);
        ListenInput(InputEventId.CommonUIOnEsc, Leave);
        Listen(InventoryEvents.AnyItemUpdate, Refresh);
        StayAtPlace();
        View.collectionButton.onClick = ToggleFavorite;
        View.minusNumberButton.onClick = () => UpdateToMakeAmount(toMakeAmount - 1);
        View.plusNumberButton.onClick = () => UpdateToMakeAmount(toMakeAmount + 1);
        View.accountTextField.On<ValueChangedEvent<string>>(typed =>
        {
            // Drops everything but digits, so "1a2" gives 12. Text without digits, or a number too
            // big for an int, gives 1.
            var digits = string.Concat(typed.New.Where(char.IsAsciiDigit));
            UpdateToMakeAmount(int.TryParse(digits, NumberStyles.None, CultureInfo.InvariantCulture, out var amount) ? amount : 1);
        });
        await UIManager.PreloadWidget<FactureSlotWidget>();
        View.factureListGridView.RegisterWidget(static () => UIManager.CreateWidgetSync<FactureSlotWidget>()!, (widget, index) =>
        {
            var slot = (FactureSlotWidget)widget;
            // The press reads the array anew, so it selects the recipe that the index stands for
            // at that moment.
            slot.Init(shown[index], () => Select(shown[index]));
            slot.ToggleSelectedStyle(shown[index] == selected);
        });
        // A recipe is selected whenever a row is filled, because Refresh asks for 0 rows without
        // one.
        View.requiredMaterialsScrollView.RegisterWidget<MaterialSoltWidget>((material, index) =>
            material.Init(selected!.Materials[index], toMakeAmount));
        produce = await UIManager.CreateWidget<FirstLevelButtonWidget>();
        if (produce?.RootElement is not { } button || !HasView)
            return;
        produce.Init(Make);
        produce.SetTexts("#CraftingStationProduce");
        View.produceBtnGroup.Add(button);
    }

    protected override void OnClose()
    {
        MuiUtil.HideBackButton();
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(false);
    }

    protected override void OnClear()
    {
        produce?.Clear();
        tab?.Clear();
        condition?.Clear();
    }

    static void Leave() => UIManager.Close(PanelEnum.Manufacture).Forget();

    /// <summary>Adds a list for filtering. Opening one list closes the other.</summary>
    async Task<FactureNavOptionsWidget?> AddNav(string[] options, Action<int> choose)
    {
        var nav = await UIManager.CreateWidget<FactureNavOptionsWidget>();
        if (nav?.RootElement is not { } root || !HasView)
            return null;
        View.factureNavGroup.Add(root);
        // Pressing the list that is already open passes null, which folds it.
        await nav.Init(options, () => Unfold(nav.IsActive ? null : nav), index =>
        {
            // The index has to be stored before Filter runs, which reads it from the field.
            choose(index);
            nav.Update(options[index]);
            Unfold(null);
            Filter();
        });
        return nav;
    }

    void Unfold(FactureNavOptionsWidget? opened)
    {
        // At most one list equals the argument and opens; null closes both.
        tab?.SetActive(tab == opened);
        condition?.SetActive(condition == opened);
    }

    void Filter()
    {
        // With tab 2 and condition 1, a recipe stays if its theme is themes[2] and CanMake(1) is
        // true.
        shown = Array.FindAll(recipes, recipe => (currentTab == 0 || recipe.Theme == themes[currentTab])
            && (currentCondition != 1 || recipe.CanMake(1)) && (currentCondition != 2 || IsFavorite(recipe)));
        View.materialInfoGroup.Style.Visibility = shown.Length > 0 ? Visibility.Visible : Visibility.Hidden;
        // Keeps the selection if it passes the filters, otherwise takes the first recipe, or null
        // if none is left. Either way Select sets the amount back to 1.
        Select(selected != null && shown.Contains(selected) ? selected : shown.FirstOrDefault());
    }

    void Select(CraftRecipe? recipe)
    {
        selected = recipe;
        var item = ConfigLoader.ItemBaseMap.GetValueOrDefault(recipe?.Product ?? 0);
        View.factureNameLabel.text = item?.displayName ?? "";
        View.factureIntroductionLabel.text = item?.description ?? "";
        if (recipe != null)
            MuiUtil.ShowPicture(View.tipsBotttomBgImage, MuiUtil.GetItemIcon(recipe.Product)).Forget();
        UpdateToMakeAmount(1);
    }

    bool IsFavorite(CraftRecipe recipe) => favorites.Contains($"{recipe.Product}");

    void ToggleFavorite()
    {
        if (selected == null)
            return;
        // Remove returns false if the product wasn't marked, and then it gets added. Filtering
        // again afterwards takes an unmarked recipe out of the list of favorites.
        if (!favorites.Remove($"{selected.Product}"))
            favorites.Add($"{selected.Product}");
        PlayerPrefsUtil.SetStringValue(Favorites, string.Join('|', favorites));
        Filter();
    }

    void UpdateToMakeAmount(int amount)
    {
        // The buttons and the text field don't check the range themselves, so it is enforced here:
        // minus at 1 stays at 1.
        toMakeAmount = Math.Clamp(amount, 1, CraftingRules.MostAtOnce);
        View.accountTextField.Value = toMakeAmount.ToString(CultureInfo.InvariantCulture);
        Refresh();
    }

    void Refresh()
    {
        View.factureListGridView.Refresh(shown.Length);
        View.requiredMaterialsScrollView.Refresh<MaterialSoltWidget>(selected?.Materials.Length ?? 0);
        // Comparing with true also covers a missing selection, where the result is null and the
        // button must look disabled.
        produce?.RootElement?.SetClass("disable", selected?.CanMake(toMakeAmount) != true);
        var isFavorite = selected != null && IsFavorite(selected);
        View.collectionOnVector.IsShown = isFavorite;
        View.collectionOffVector.IsShown = !isFavorite;
    }

    void Make()
    {
        // Refresh only sets a style class on the button, so the materials are checked again before
        // making.
        if (selected is not { } recipe || !recipe.CanMake(toMakeAmount))
            return;
        Leave();
        make?.Invoke(recipe.Product, toMakeAmount);
    }
}
