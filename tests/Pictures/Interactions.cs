namespace PicturesTests;

/// <summary>The button for the thing ahead, a bar that fills over a box, and the keys below.</summary>
public class Interactions : GamePicture
{
    protected override async Task Open()
    {
        await UIManager.Open<InteractiveOptionPanel>();
        MuiUtil.ShowInteractionButton(static () => { });
        MuiUtil.ShowGuideTip(new KeyGuide(KeyGuideType.Letter, "#返回", ["Esc"]), new KeyGuide(KeyGuideType.MouseLeft, "#确认", []));

        var box = new SceneObject("box");
        box.Transform.Position = new Vector3(0, 1, 0);
        var bars = await UIManager.Open<InteractiveProgressPanel>();
        await bars!.CreateCustomProgress(1, box.Transform, new Vector2(0, 0), null);
        bars.SetProcessBarValue(1, 0.6f);
    }
}
