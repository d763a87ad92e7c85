/*
 * Shows three model previews in a row and one picture of a head above them. Open sets up what they
 * need, such as layers, part tables and a folder, then awaits each preview in turn and polls for
 * the head; Place makes the square element that holds each.
 */
using PicturesTests.Walking;
using Veyra.Config;

namespace PicturesTests;

/// <summary>Previews on a screen at midnight, each with its own light, and the small picture of a head.</summary>
public class Portraits : GamePicture
{
    protected override async Task Open()
    {
        Graphics.Daylight = Daylight.Night;
        Engine.Animation.Animations.RunIn(GameLoop.Current);
        Engine.Assets.AssetStore.Default.LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        BodyParts.InitPartCfg();
        // The folder is new and empty in each run, so nothing saved by an earlier one is found in
        // it.
        DataFolder.Path = Directory.CreateTempSubdirectory("portraits").FullName;
        int[][] looks = [[5109, 14125, 15107, 16102, 22003, 23004, 40101, 41103, 42102, 43103, 44103, 45101],
            [5208, 14207, 15214, 16202, 22005, 23002, 40201, 41202, 42203, 43204, 44201, 45203]];
        // Previews 0 and 2 share the male look, 1 has the female one, and only 2 has lookBody
        // false. Their left edges are 100, 660 and 1220, which leaves gaps of 560 - 512 = 48.
        for (var i = 0; i < 3; i++)
        {
            var look = looks[i % 2];
            var gender = i % 2 == 0 ? ConfigEnum.Gender.Male : ConfigEnum.Gender.Female;
            var shown = await MuiModelTool.ShowModel(gender, look.Select(static part => new Veyra.Protocol.AvatarPart
                { PartId = (int)ConfigLoader.AvatarPartMap[part].partType, ItemId = part }), 512, 512, lookBody: i < 2);
            shown!.ShowIn(Place(i * 560 + 100, 420, 512));
        }
        AvatarManager.TryTakeAvatar(7, looks[0]);
        Texture? head = null;
        // GetAvatar gives null until the picture is ready, so it is asked again each frame.
        while ((head = await AvatarManager.GetAvatar(7)) == null)
            await Frame.Next();
        Place(100, 60, 256).Style.BackgroundImage = new Engine.Interface.TexturePicture(head);
    }

    static Engine.Interface.Element Place(float x, float y, float size)
    {
        var element = new Engine.Interface.Element();
        (element.Style.Position, element.Style.Left, element.Style.Top) = (Engine.Interface.Position.Absolute, x, y);
        element.Style.Width = element.Style.Height = size;
        UIManager.RootView.Add(element);
        return element;
    }
}
