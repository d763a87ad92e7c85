/*
 * Drives the clothes and hair panels like a player would, by calling their buttons' click
 * handlers, and keeps a picture after each stage. Take first gives the player a look, money and
 * owned clothes, because the panels are opened on top of that state. Each shop then runs through
 * Place, Open, some Click and Keep calls, and Close, so that only one panel is in use at a time.
 * The pictures gather in a field and end as one sheet. The last two screens are also checked for
 * overlapping elements at two screen sizes.
 */
using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.World.Shops;
using Xunit;
using SceneObject = Engine.SceneObject;

namespace PicturesTests;

/// <summary>
/// The outfitter's screen with the worn clothes, with a coat that is too expensive, and with a cap for a lemonade; the hairdresser's,
/// without a hat, with a colour that must be mixed first; the player's own coat room; and the phone's apps for clothes and looks.
/// </summary>
public class TryingOn : GroundPicture
{
    /// <summary>
    /// Keys of ConfigLoader.AvatarPartMap, which gives the slot of each part. The same list dresses
    /// the player and supplies part of what he owns.
    /// </summary>
    static readonly int[] worn = [5106, 14111, 15101, 16101, 13104, 22003, 23003, 40101, 41101, 42101, 43101, 44101, 45101];

    readonly List<Picture> pictures = [];
    protected override void Build()
    {
        base.Build();
        // The wall reaches from x = -6 to 18, so it stands behind both stages that Place uses, at
        // x = 0 and x = 12.
        TestGround.Box(new Vector3(6, 1.5f, -2.5f), new Vector3(24, 3, 0.2f), 0x7FA8A0);
        // The seat for the hairdresser's: it stands at x = 12, where Place puts the middle for a
        // HairStoreChair, and its top is at 0.46 m.
        TestGround.Box(new Vector3(12, 0.23f, 0), new Vector3(0.6f, 0.46f, 0.6f), 0x3E5265, layer: "UI");
    }

    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Enter(content, new Vector3(0, 0.02f, 3));
        TestGround.WaitFor(Task.WhenAll(Veyra.Base.Authored.FlagData.Init(),
            ObjectPoolUtility.CreateInstance(), EffectManager.CreateInstance()));
        TestGround.WaitFor(PlayHud.Open());
        TestGround.WaitFor(MuiModelTool.CreateInstance());
        var look = new HumanBaseInfo { Id = 1, Gender = 1 };
        foreach (var part in worn)
            look.PartList.Add(new Veyra.Protocol.AvatarPart { PartId = (int)ConfigLoader.AvatarPartMap[part].partType, ItemId = part });
        // The look is told twice, because the HUD and the player's own data are updated by
        // separate calls. Both must get the same parts.
        PlayHud.Tell(new PlayerDataUpdate { EntityId = PlayHud.Self, BaseInfo = look });
        TestGround.Player.Data!.UpdateData(new PlayerDataUpdate { EntityId = PlayHud.Self, BaseInfo = look });
        MoneyManager.UpdateFromNetData(new WalletProto { MoneyList = { new MoneyProto { MoneyType = 1, Quantity = 205_00 } } });
        var own = new ClothingBackpackProto();
        // Of the worn parts only 14111, 15101, 16101 and 13104 lie between 13000 and 19000. With
        // the two appended ones the player owns six pieces.
        foreach (var item in worn.Where(static part => part is > 13000 and < 19000).Append(14127).Append(15103))
            own.OwnedClothingItems.Add(item);
        StoreManager.ClothingBackpack.Op.UpdateFromNetData(own);

        var shop = Open<OutfitStorePanel>(Place<OutfitStoreTrigger>(), 3);
        Keep();
        // Indexes count from 0 among the buttons of that name, so 5 is the sixth slot.
        Click(shop, "btn-clothingSlot", 5);
        Keep();
        Click(shop, "btn-clothingNav", 3);
        Click(shop, "btn-clothingSlot", 4);
        Click(shop, "btn-inventorySlot", 0);
        Keep();
        Close(shop);
        var salon = Open<SalonStorePanel>(Place<HairStoreChair>(), 4);
        Click(salon, "btn-clothingNav", 1);
        Keep();
        Click(salon, "btn-nav", 1);
        Click(salon, "btn-clothingSlot", 6);
        Keep();
        Close(salon);
        // The panel is opened hidden, because its type and place must be set before it is shown as
        // a coat room.
        var room = UIManager.Open<OutfitStorePanel>(showPanel: false);
        TestGround.WaitFor(room);
        (room.Result!.PanelType, room.Result.Place) = (OutfitStorePanel.EPanelType.CoatRoom, Place<OutfitStoreTrigger>());
        TestGround.WaitFor(UIManager.Show(PanelEnum.OutfitStore));
        Keep();
        Close(room.Result);
        foreach (var (screen, tab) in new[] { (PanelEnum.OutfitChange, 1), (PanelEnum.LooksChange, 2) })
        {
            UIManager.OpenPanel($"{screen}");
            // OpenPanel returns nothing to wait for here, so a second of play gives the panel time
            // to open before it is looked up.
            TestGround.Hold("", 1, Roots.Update);
            UIManager.TryGetPanel<Veyra.Base.Interface.UIPanel>(screen, out var panel);
            Click(panel!, "btn-clothingNav", tab);
            Click(panel!, "btn-clothingSlot", 3);
            Keep();
            // The picture is already taken, so changing the screen size doesn't affect it. At each
            // size a short hold lets the layout follow before the boxes of the mirror and the list
            // are compared.
            foreach (var (width, height) in new[] { (800, 600), (1280, 720) })
            {
                ((OpenGlDrawer)Stage.Drawer).ScreenSize = new Vector2(width, height);
                TestGround.Hold("", 0.1, Roots.Update);
                var (mirror, list) = (panel!.RootElement!.Find("img-model")!, panel.RootElement.Find("grid-clothingSlot")!);
                Assert.False(mirror.WorldBox.Overlaps(list.WorldBox), $"The list covers the mirror at {width} × {height}.");
            }
            Close(panel!);
        }
        return Sheet.Of(pictures, 2);
    }

    /// <summary>Makes a place where the player stands or sits in the middle of the stage, at the left of the picture.</summary>
    static T Place<T>() where T : StorePlace, new()
    {
        var isChair = typeof(T) == typeof(HairStoreChair);
        // T decides the stage: a HairStoreChair stands at x = 12 with a near camera, 1.9 m away,
        // and other places at the origin with the camera 4 m away.
        var place = new SceneObject("place").Add<T>();
        var middle = isChair ? new Vector3(12, 0, 0) : default;
        place.PlayerTarget = new SceneObject("target").Transform;
        place.PlayerTarget.Position = middle;
        place.CameraTarget = new SceneObject("camera").Transform;
        place.CameraTarget.Position = middle + (isChair ? new Vector3(-0.35f, 1.25f, 1.9f) : new Vector3(-0.85f, 1.3f, 4));
        // The camera and the point it looks at have the same sideways offset, so it looks straight
        // along z and the player stands 0.35 m or 0.85 m beside the middle of the picture.
        place.CameraTarget.LookAt(middle + (isChair ? new Vector3(-0.35f, 1.1f, 0) : new Vector3(-0.85f, 0.95f, 0)));
        return place;
    }

    /// <summary>Opens the shop and fills it from the table, because there is no server.</summary>
    static T Open<T>(StorePlace place, int shop) where T : Veyra.Base.Interface.UIPanel, new()
    {
        // The order matters: the panel is loaded hidden, gets its place, is shown, and only then
        // are the goods filled in and displayed.
        var opening = UIManager.Open<T>(showPanel: false);
        TestGround.WaitFor(opening);
        var goods = StoreManager.Shop.Data.ShopGoodList;
        if (opening.Result is OutfitStorePanel outfits)
        {
            outfits.Place = place;
            TestGround.WaitFor(UIManager.Show(PanelEnum.OutfitStore));
            Fill();
            TestGround.WaitFor(outfits.ShowWares(Ware.OfShop(1)));
        }
        else if (opening.Result is SalonStorePanel salon)
        {
            salon.Place = place;
            TestGround.WaitFor(UIManager.Show(PanelEnum.SalonStore));
            Fill();
            TestGround.WaitFor(salon.ShowWares(Ware.OfShop(1)));
        }
        return opening.Result!;

        void Fill()
        {
            // The list belongs to StoreManager and is shared by the shops, so the goods of the
            // shop before must go first.
            goods.Clear();
            foreach (var row in ConfigLoader.ShopGoodMap.Values.Where(row => row.randomPoolId == shop))
                goods.Add(new ShopGoodData(goods.Count, row));
        }
    }

    static void Close(Veyra.Base.Interface.UIPanel panel)
    {
        // After the panel has closed, half a second more passes before the next one opens.
        TestGround.WaitFor(UIManager.Close(panel));
        TestGround.Hold("", 0.5, Roots.Update);
    }

    static void Click(Veyra.Base.Interface.UIPanel panel, string button, int index)
    {
        // Calls the handler directly, without a pointer. ElementAt throws if there are too few
        // buttons of this name, so a changed layout fails here and not in a wrong picture.
        panel.RootElement!.Walk().OfType<MButton>().Where(found => found.Name == button).ElementAt(index).onClick!();
        TestGround.Hold("", 0.3, Roots.Update);
    }

    void Keep()
    {
        // Lets movements of the panel and the player come to rest before the picture is read.
        TestGround.Hold("", 1.2, Roots.Update);
        pictures.Add(Graphics.Read().Resized(960, 540));
    }
}
