using Engine.Interface;

namespace PicturesTests;

/// <summary>Every control in every state, in Chinese and English, with the looks that all screens share.</summary>
public class Gallery : InterfacePicture
{
    protected override void Build()
    {
        var gallery = Open("Gallery");
        gallery.Find<MDropdown>()!.SetOptionList(new[] { "High", "Medium", "Low" }, 1);
        gallery.Find<MRadioButtonGroup>()!.Choices = ["On foot", "By car"];
        gallery.Find<MRadioButtonGroup>()!.Value = 1;
        var (open, closed) = (gallery.Find<MFoldout>()!, gallery.Walk().OfType<MFoldout>().Last());
        (open.Text, closed.Text, closed.Value) = ("Open", "Closed", false);
        var tree = gallery.Find<MTreeView>()!;
        tree.RootItems = [new TreeItem("Harbour", new TreeItem("Quay 3")), new TreeItem("Hills")];
        tree.SetExpanded(tree.ItemAt(0), true);
        // Signs are shown in the order of the file: a new one at its end leaves the others in place.
        foreach (var line in File.ReadLines(Path.Combine(FindRoot(), "content/UI/Signs.txt")))
        {
            var sign = new MImage();
            sign.AddClass("sign");
            sign.Style.BackgroundImage = new SignPicture(line.Split(' ')[0]);
            gallery.Find("signs")!.Add(sign);
        }
    }
}
