/*
 * Fills the screen with sample messages: Open creates the widgets one after another through Place,
 * gives them texts and states, and opens the popup panel at the end. Some widgets take their
 * values through a method, others have their labels written directly in the element tree, by name.
 * That tree is there once Place has returned, so the writing must come after it.
 */
using Engine.Interface;

namespace PicturesTests;

/// <summary>Loud messages of the game: a banner, income, received items, and the frames of popups with a picture.</summary>
public class Announcements : GamePicture
{
    protected override async Task Open()
    {
        var banner = await Place<HudBannerTipWidget>(700, 64);
        banner.Init("One minute left", "Head for the exit", new Color(1, 0.36f, 0.3f));
        var income = await Place<EarnIncomeTipsWidget>(1500, 420);
        income.SetTip(1_234_567, null);
        (await Place<NoAmmoTipWidget>(760, 920)).ShowTip();
        (await Place<PageTitleWidget>(64, 64)).Init("Crafting", null);
        // The tabs stand 170 apart, at 64, 234 and 404, and the middle one, Tools, is selected.
        for (var i = 0; i < 3; i++)
        {
            var tab = await Place<BtnNavWidget>(64 + i * 170, 160);
            tab.Init(i, new[] { "All", "Tools", "Food" }[i], null);
            tab.SetSelected(i == 1);
        }
        var main = await Place<FirstLevelButtonWidget>(64, 240);
        main.View.situationInfoLabel.Text = "Craft";
        main.View.payNumberLabel.Text = "120";
        var full = await Place<FullCommonTipsWidget>(64, 420);
        full.RootElement!.Find<MLabelPro>("txtpro-tip")!.value = "#Shop_Getitem";
        full.RootElement.Find<MLabelPro>("txtpro-count")!.value = "12";
        full.RootElement.Find("img-item")!.Style.BackgroundImage = new SignPicture("burger");
        full.PlayItemTipShowAnim();
        var line = await Place<HudNewItemLogWidget>(1500, 64);
        line.RootElement!.IsShown = true;
        line.RootElement.Find<MLabelPro>("txtpro-item")!.value = "Burger";
        line.RootElement.Find<MLabelPro>("txtpro-count")!.value = "X 3";

        var popups = await UIManager.Open<PopUpsPanel>();
        popups!.ShowNewPopup(new PopupInfoPicture("A new car", "car", PopupInfoPicture.IconType.Vector, "It waits in your first garage.",
            popups.HideCurrentPopup));
        // The popup's dark background would hide the other widgets.
        popups.RootElement!.Find("canvas-PopUps")!.Style.BackgroundColor = Color.Clear;
    }

    static async Task<T> Place<T>(float x, float y) where T : UIWidget, new()
    {
        // A missing widget stops the test here with its type's name, not later at a null element.
        var widget = await UIManager.CreateWidget<T>() ?? throw new InvalidDataException($"There is no {typeof(T).Name}.");
        UIManager.RootView.Add(widget.RootElement!);
        var style = widget.RootElement!.Style;
        // Absolute placing takes the widget out of the layout, so the widgets don't push one
        // another away from their x and y.
        style.Position = Position.Absolute;
        style.Left = x;
        style.Top = y;
        return widget;
    }
}
