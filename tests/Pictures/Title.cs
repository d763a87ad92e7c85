using Engine.Assets;
using Engine.Interface;

namespace PicturesTests;

/// <summary>The first picture that a player sees of the city: a street at dusk with lit windows, the game's name, and one button.</summary>
public class Title : CityPicture
{
    protected override int Tolerated => 30;

    protected override (Vector3, Vector3) View => (new Vector3(-169, 2.4f, -227), new Vector3(-163, 4, -170));

    protected override void Build()
    {
        base.Build();
        Camera.Object.DestroyNow();
        Tags.AddFrom(typeof(MButton).Assembly);
        MLabel.GetStringFunc = MLabelPro.GetStringFunc = InterfacePicture.FindText();
        var root = new Root();
        root.AddSheet(Layouts.Sheet("UI/Common.css"));
        var title = Layouts.Get("UI/Group_PC/Start/SplashScreen.uxml").Make();
        root.Add(title);
        title.Find("btn-serverDisplay")!.IsShown = false;
        title.Style.Position = Position.Absolute;
        title.Style.Width = title.Style.Height = Length.Percent(100);
        title.Find("gp-tap2Continue")!.Add(Layouts.Get("UI/Group_PC/Start/Tap2ContinueWidget.uxml").Make());
        Roots.Show(root);
        AssetStore.Default.LoadNow("City/Tour.prefab").Get<Template>()!.Instantiate();
    }
}
