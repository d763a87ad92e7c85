using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Play.Matches;

namespace PicturesTests;

/// <summary>Base of sheets that show the pages of matches.</summary>
public abstract class MatchPages : PictureTest
{
    readonly List<Picture> pictures = [];

    protected override void Build()
    {
        ShowGround();
        Stage.Pass(GameInterface.Start(BuildContent()));
        ConfigBuilder.BuildCommonColor();
        Stage.Pass(Talk.Begin());
        Stage.Pass(MoneyManager.CreateInstance());
        Stage.Pass(MapManager.CreateInstance());
        Stage.Pass(TimeManager.CreateInstance());
        Stage.Pass(TeamManager.CreateInstance());
        Stage.Pass(TouchGoldManager.CreateInstance());
    }

    protected override Picture Take()
    {
        ShowAll();
        return Sheet.Of(pictures, 2);
    }

    protected abstract void ShowAll();

    /// <summary>Takes the page's picture a moment after it has opened, and closes it.</summary>
    protected void Shoot(Task opening, PanelEnum panel)
    {
        Stage.Pass(opening);
        Stage.Pass(1.5f);
        pictures.Add(Graphics.Read().Resized(960, 540));
        Stage.Pass(UIManager.Close(panel));
    }
}
