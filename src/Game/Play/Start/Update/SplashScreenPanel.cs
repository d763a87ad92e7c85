using Engine.Interface;

namespace Veyra.Play.Start.Update;

/// What is seen from the first moment until the login screen stands.
public sealed class SplashScreenPanel
{
    const string Folder = "Update/SplashScreen/";

    /// Seconds in which it gives way.
    const float Fading = 0.4f;

    /// Of the marks on the road: from one to the next, and how many pass in a second.
    const float MarkLength = 60, Speed = 0.8f;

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

    /// The share is that of the files.
    public void ShowDownload(long bytes, long totalBytes, float share) => downloading.ShowDownload(bytes, totalBytes, share);

    public void HideDownload() => downloading.ShowDetails(false);

    /// The screen below is there.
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

    /// What shines through can be pressed already.
    static void LetThrough(Element element)
    {
        element.Picking = Picking.Ignore;
        foreach (var child in element.Children)
            LetThrough(child);
    }

    /// The road goes by under who waits.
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
