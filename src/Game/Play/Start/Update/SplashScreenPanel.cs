using Engine.Interface;

namespace Veyra.Play.Start.Update;

/// <summary>Update screen, which is visible from the start of the program until the title appears.</summary>
public sealed class SplashScreenPanel
{
    const string Folder = "Update/SplashScreen/";

    /// <summary>Seconds in which the screen fades out.</summary>
    const float Fading = 0.4f;

    /// <summary>Distance in pixels between two marks on the road.</summary>
    const float MarkLength = 60;

    /// <summary>Speed of the road's animation, in road marks per second.</summary>
    const float Speed = 0.8f;

    readonly Root root = new() { Name = "SplashScreen", Order = 50 };
    readonly UpdateDownloadingWidget downloading;
    readonly SplashViews views;
    readonly SplashMusic music = new();
    bool isGone;

    public SplashScreenPanel()
    {
        NeededAssets.Check(NeededAssets.Splash);
        var screen = Place(root, "SplashScreen");
        screen.Picking = Picking.Position;
        downloading = new UpdateDownloadingWidget(Place(screen.Find("gp-updateDownloading")!, "UpdateDownloadingWidget"));
        var version = new VersionNumberWidgetView();
        version.Init(Place(screen.Find("gp-ver")!, "VersionNumberWidget"));
        version.versionNumberLabel.Text = VersionManager.appVersion;
        Roots.Show(root);
        Drive(screen.Find("road-paint")!).Forget();
        views = new SplashViews(screen.Find("gp-views")!);
        views.Show().Forget();
        music.Play().Forget();
    }

    public void ShowPatchInfo(string info) => downloading.ShowPatchInfo(info);

    /// <summary>Shows the progress of the download: bytes, total bytes, and the fraction of complete files.</summary>
    public void ShowDownload(long bytes, long totalBytes, float share) => downloading.ShowDownload(bytes, totalBytes, share);

    public void HideDownload() => downloading.ShowDetails(false);

    /// <summary>Fades the screen out when the title below it is visible.</summary>
    public async Task FadeOutSplashScreen()
    {
        music.End();
        LetThrough(root);
        for (var passed = 0f; passed < Fading; passed += Time.UnscaledDelta)
        {
            root.Style.Opacity = 1 - passed / Fading;
            await Frame.Next();
        }
        Roots.Hide(root);
        isGone = true;
        views.End();
    }

    /// <summary>Lets clicks pass through to the title, which shines through already.</summary>
    static void LetThrough(Element element)
    {
        element.Picking = Picking.Ignore;
        foreach (var child in element.Children)
            LetThrough(child);
    }

    /// <summary>Animates the road while the player waits.</summary>
    async Task Drive(Element marks)
    {
        for (var way = 0f; !isGone; way = (way + Speed * Time.UnscaledDelta) % 1)
        {
            marks.Style.Translate = new Length2(-MarkLength * way, 0);
            await Frame.Next();
        }
    }

    internal static Element Place(Element parent, string name)
    {
        var tree = Layouts.Get($"{Folder}{name}.uxml").Make();
        if (parent is Root)
        {
            tree.Style.Position = Position.Absolute;
            tree.Style.Width = tree.Style.Height = Length.Percent(100);
        }
        parent.Add(tree);
        return tree;
    }
}
