/*
 * Puts the HUD together from its separate layouts and fills in fixed values by hand. HudDefault is
 * the frame, and most widgets go into its named groups; the controls, the hints and the tips are
 * layouts of their own with widgets inside. Place returns what it has placed, which then serves as
 * the parent of further parts or as the start of a search. Parts that would not be seen together
 * in the game are hidden one by one.
 */
using Engine.Interface;

namespace PicturesTests;

/// <summary>The HUD during a walk through the city.</summary>
public class Hud : InterfacePicture
{
    protected override void Build()
    {
        ShowGround();
        var hud = Place("Hud/HudDefault");
        var map = Place("Hud/MiniMapWidget", hud, "gp-miniMap");
        var status = Place("Hud/HudPlayerStatusWidget", hud, "gp-playerStatus");
        // Each value has two arcs. Health is at 0.7 with 0.82 behind it, so the two differ by
        // 0.12, while both armour arcs are equal.
        Find<MArcProgress>(status, "arcp-hp").value = 0.7f;
        Find<MArcProgress>(status, "arcp-hpBack").value = 0.82f;
        Find<MArcProgress>(status, "arcp-armor").value = 0.5f;
        Find<MArcProgress>(status, "arcp-armorBack").value = 0.5f;
        Find<MLabelPro>(Place("Hud/HudCurrencyWidget", hud, "gp-currency"), "txtpro-current").value = "24,680";
        // The stars share the group of the cash widget, which was placed there first.
        var wanted = Place("Hud/WantedLevelWidget", hud, "gp-currency");
        map.Find("gp-red")!.IsShown = map.Find("gp-blue")!.IsShown = false;
        // These strings must match the names in the layout letter by letter, so "img-leve3" can't
        // be respelled here alone. With these three hidden, a lower wanted level is shown.
        foreach (var star in new[] { "img-leve3", "img-level4", "img-level5" })
            wanted.Find(star)!.IsShown = false;

        Place("Hud/HudFuctionWidget", hud, "gp-fuction");
        Place("Hud/HudPhoneWidget", hud, "gp-phone");
        Find<MProgressBar>(Place("Hud/HudPlayerLvWidget", hud, "gp-playerLv"), "prob-rank1").SetValue(1);
        // In the game the player's card replaces the map; the picture shows both.
        var player = Place("Hud/HudPlayerInfoWidget", hud, "gp-worldMissionList");
        Find<MLabelPro>(player, "txtpro-playerName").value = "Lin Hai";
        Find<MLabelPro>(player, "txtpro-level").value = "Level 12";
        Place("Hud/HudNavWidget", hud, "gp-hudNav").Find("btn-map")!.SetClass("selected", true);
        // The card's layout holds parts for different situations, and without this they would all
        // be visible at once.
        foreach (var hidden in new[] { "img-female", "gp-interact", "gp-unready", "gp-ready" })
            player.Find(hidden)!.IsShown = false;

        var control = Place("Controls/Control");
        // The second button is for touch screens.
        control.Find("vec-fist")!.IsShown = control.Find("btn-fire2")!.IsShown = false;
        control.Find("img-item")!.Style.BackgroundImage = new SignPicture("pistol");
        Find<MLabelPro>(control, "txtpro-weaponBullets").value = "12";
        Find<MLabelPro>(control, "txtpro-currentBullets").value = "48";
        var crosshair = Place("Controls/CrosshairWidget", control, "gp-crosshair");
        crosshair.Find("gp-kill")!.IsShown = crosshair.Find("gp-scopeCrosshair")!.IsShown = false;

        var hints = Place("Offers/InteractionHintPC");
        // This container belongs to the layout of the hints; only the two key hints placed below
        // are wanted in the picture.
        hints.Find("gp-itemtContainer")!.IsShown = false;
        foreach (var (key, text) in new[] { ("F", "Drive"), ("G", "Open boot") })
        {
            var hint = Place("Offers/InteractionHintWidget", hints, "gp-hintContainer");
            Find<MLabelPro>(hint, "txtpro-key").value = key;
            Find<MLabelPro>(hint, "txtpro-hintText").value = text;
            hint.Find("img-interaction")!.Style.BackgroundImage = new SignPicture("car");
        }

        var tips = Place("Tips/TipsFloat");
        Find<MLabelPro>(Place("Tips/NotificationWidget", tips, "gp-notification"), "txtpro-message").value = "Maintenance in ten minutes";
        var item = Place("Inventory/NewItemToastWidget", tips, "gp-newItemToast");
        item.Find("img-item")!.Style.BackgroundImage = new SignPicture("burger");
        Find<MLabelPro>(item, "txtpro-itemName").value = "Beef burger";
        Find<MLabelPro>(item, "txtpro-quantity").value = "x 2";
    }
}
