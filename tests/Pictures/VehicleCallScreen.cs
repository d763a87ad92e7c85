/*
 * Shows the phone's vehicle list filled from a GarageData built by hand, so no server is needed.
 * The call panel and its slot widget are loaded first, then a separately created list widget is
 * refreshed with the garage and hung into the panel.
 */
using Engine.Interface;
using Veyra.Config;
using Veyra.Play.Driving.Garages;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>The player's vehicles on the phone. One of them is a wreck, which had been painted again.</summary>
public class VehicleCallScreen : GamePicture
{
    protected override async Task Open()
    {
        ConfigBuilder.BuildCommonColor();
        await Talk.Begin();
        await UIManager.Open<VehicleCallPanel>();
        await UIManager.PreloadWidget<VehicleCallSlotWidget>();
        var garage = new GarageData(1, 1);
        // The number i serves both as key in Spaces and as UniqueId, so it must differ per row.
        // Colours are split into bytes: 0x3FA7A0 becomes X 63, Y 167, Z 160.
        foreach (var (i, kind, color, isDead) in new[]
            { (1, 2, 0x3FA7A0, false), (2, 5, 0xE8573F, true), (3, 11, 0xFFFFFF, false), (4, 10, 0xFFFFFF, false) })
            garage.Spaces[i] = new PersonalVehicleInfo
            {
                UniqueId = (uint)i, IsDead = isDead,
                BaseInfo = new VehicleBaseInfo
                {
                    VehicleBaseId = kind, LicenseId = "A4C0K7",
                    AppendixList = { isDead ? 11 : 1 },
                    ColorList = { new Veyra.Protocol.IVector3 { X = color >> 16 & 255, Y = color >> 8 & 255, Z = color & 255 } },
                },
            };
        var list = await UIManager.CreateWidget<GarageListWidget>();
        list!.Refresh(garage, static () => { }, static () => { });
        if (UIManager.TryGetPanel<VehicleCallPanel>(PanelEnum.VehicleCall, out var panel))
        {
            // The list is attached by hand here, so the panel's empty notice is hidden by hand
            // too.
            panel!.RootElement!.Find<MScrollView>("list-vehicle")!.AddElement(list.RootElement!);
            panel.RootElement!.Find<Element>("gp-empty")!.IsShown = false;
        }
    }
}
