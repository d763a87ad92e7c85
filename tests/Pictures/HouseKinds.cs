/*
 * Sets up three rows in front of the camera at z = 62: houses at the back, street trees at z = 9
 * and props at z = 22. In each row x runs on from one thing to the next.
 */
using City.Houses;
using City.MeshKit;
using City.Props;

namespace PicturesTests;

/// <summary>One house of each kind, with the things that stand in front of it.</summary>
public class HouseKinds : PictureTest
{
    protected override void Build()
    {
        ShowGround(200);
        LookFrom(new Vector3(0, 9, 62), new Vector3(0, 11, 0));
        Camera.FieldOfView = 38;
        var x = -48f;
        foreach (var style in HouseStyle.All)
        {
            var design = new HouseDesign(style.Kind, style.Widths[^1], Math.Min(style.MostFloors, 8), 0, 0, 1, style.HasShop);
            // Half the width is added before placing and half after, so x ends at the house's
            // edge. With a width of 12, x goes from -48 to -39, the house stands at 39, and x ends
            // at -33. Neighbours are thus 3 apart whatever their widths.
            x += design.Width / 2 + 3;
            var house = Show(HouseModel.Make(design, Detail.Near), new Vector3(-x, 0, 0));
            house.Palette = [Color32.Rgb(Paints.Walls[(int)style.Kind + 1]), Color32.Rgb(Paints.Awnings[(int)style.Kind % 2])];
            x += design.Width / 2;
        }
        x = -30;
        foreach (var tree in Tree.Street)
            Show(tree.Make(Detail.Near), new Vector3(x += 6, 0, 9));
        x = -14;
        foreach (var prop in Furniture.All)
            Show(prop.Make(Detail.Near), new Vector3(x += 3.4f, 0, 22));
    }
}
