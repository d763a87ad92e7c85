using Engine.Interface;

namespace PicturesTests;

/// <summary>
/// The four mini-games of keys, one in each quarter: a long press, single presses, fast presses, and two marks that run towards each other.
/// </summary>
public class KeyGames : InterfacePicture
{
    protected override void Build()
    {
        ShowGround();
        var x = 22;
        foreach (var name in new[] { "QTEHoldWidget", "QTEClickWidget", "QTEContinuousWidget" })
        {
            var game = Place("Controls/QTE");
            var group = game.Find("gp-content")!;
            group.Style.Left = Length.Percent(x);
            group.Style.Top = Length.Percent(30);
            var widget = Place("Controls/" + name, game, "gp-content");
            if (widget.Find("arcp-hold") is MArcProgress arc)
                arc.value = 0.65f;
            if (widget.Find("gp-mask") is { } mask)
                mask.Style.Height = Length.Percent(55);
            x += 28;
        }
        var gather = Place("Controls/GatherQte");
        gather.Find("gp-gatherLine1")!.Style.Left = Length.Percent(30);
        gather.Find("gp-gatherLine2")!.Style.Left = Length.Percent(70);
        gather.Find("gp-gatherLineExcellent")!.IsShown = false;
        foreach (var verdict in new[] { "img-levelGreat", "img-levelGood", "img-levelMiss" })
            gather.Find(verdict)!.IsShown = false;
    }
}
