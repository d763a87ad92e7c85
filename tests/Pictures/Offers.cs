namespace PicturesTests;

/// <summary>The offered interactions: keys for the first three, things to take, and tips that are attached to a box.</summary>
public class Offers : GamePicture
{
    protected override async Task Open()
    {
        await UIManager.Open<InteractionHintPCPanel>();
        MuiUtil.AddInteractTip("Take the lift", "UI/Signs/up.sign", static () => { });
        MuiUtil.AddInteractTip("Ring the bell", "UI/Signs/house.sign", static () => { });
        LyingThings.Offer([101, 102, 103], static (_, _, _) => { });

        var box = new SceneObject("box");
        box.Transform.Position = new Vector3(-2.7f, 0.5f, 0);
        await UIManager.Open<InteractionPanel>();
        MuiUtil.ShowInteractTips(new InteractInfo("Search", "F"), box.Transform);
        MuiUtil.AddInteractTip(new InteractInfo("Open", "G", "Old box"), null, static () => { });
        MuiUtil.AddHoldInteractTip(new InteractInfo("Force it open", "X"), null)!.SetProgress(0.6f);
    }
}
