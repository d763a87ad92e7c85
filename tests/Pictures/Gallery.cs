using Engine.Interface;

namespace PicturesTests;

/// Every control in every state, in Chinese and English, with the looks that all screens share.
public class Gallery : InterfacePicture
{
    protected override void Build()
    {
        var gallery = Open("Gallery");
        gallery.Find<MDropdown>()!.SetOptionList(new[] { "High", "Medium", "Low" }, 1);
        // In the order of the file: a new one leaves the others where they are.
        foreach (var line in File.ReadLines(Path.Combine(FindRoot(), "content/UI/Signs.txt")))
        {
            var sign = new MImage();
            sign.AddClass("sign");
            sign.Style.BackgroundImage = new SignPicture(line.Split(' ')[0]);
            gallery.Find("signs")!.Add(sign);
        }
    }
}
