using Engine.Interface;
using Veyra.Framework.UI;

namespace PicturesTests;

/// What one sees while walking through the city.
public class Hud : InterfacePicture
{
    protected override void Build()
    {
        ShowGround();
        var hud = Place("Hud/HudDefault");
        var map = Place("Hud/MiniMapWidget", hud, "gp-miniMap");
        var status = Place("Hud/HudPlayerStatusWidget", hud, "gp-playerStatus");
        Find<MArcProgress>(status, "arcp-hp").value = 0.7f;
        Find<MArcProgress>(status, "arcp-hpBack").value = 0.82f;
        Find<MArcProgress>(status, "arcp-armor").value = 0.5f;
        Find<MArcProgress>(status, "arcp-armorBack").value = 0.5f;
        Find<MLabelPro>(Place("Hud/HudCurrencyWidget", hud, "gp-currency"), "txtpro-current").value = "24,680";
        var wanted = Place("Hud/WantedLevelWidget", hud, "gp-currency");
        map.Find("gp-red")!.Style.Display = map.Find("gp-blue")!.Style.Display = Display.None;
        foreach (var star in new[] { "img-leve3", "img-level4", "img-level5" })
            wanted.Find(star)!.Style.Display = Display.None;

        var tips = Place("Tips/TipsFloat");
        Find<MLabelPro>(Place("Tips/NotificationWidget", tips, "gp-notification"), "txtpro-message").value = "服务器十分钟后维护";
        var item = Place("Tips/NewItemToastWidget", tips, "gp-newItemToast");
        item.Find("img-item")!.Style.BackgroundImage = new SignPicture("burger");
        Find<MLabelPro>(item, "txtpro-itemName").value = "牛肉汉堡 Beef burger";
        Find<MLabelPro>(item, "txtpro-quantity").value = "x 2";
    }
}
