using Engine.Assets;

namespace PicturesTests;

/// <summary>
/// Makes the pictures of shops and offices for their cards on the map: PicturesTests --places content/UI/Places. Places with the same sign
/// share a picture.
/// </summary>
static class PlacePhotos
{
    internal static void Take(string folder)
    {
        Stage.Open(640, 288);
        AssetStore.Open("city", new ContentFolder(PictureTest.BuildContent(takesPictures: true)));
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.FieldOfView = 58;
        Graphics.Daylight = Daylight.At(16);
        var city = City.CityPlan.Make(1024);
        var isOpen = false;
        foreach (var place in city.Places.Where(place => city.Houses[place.House].Sign.Length > 0)
            .DistinctBy(place => city.Houses[place.House].Sign))
        {
            var turn = Matrix4x4.CreateRotationY(place.Heading * Angles.ToRadians);
            camera.Transform.Position = place.Door + Vector3.Transform(new Vector3(-3.4f, 2, -4.4f), turn);
            camera.Transform.LookAt(place.Door + new Vector3(0, 2.3f, 0));
            if (!isOpen)
                CityPicture.Open(camera.Transform.Position);
            isOpen = true;
            Stage.Pass(4);
            Graphics.Read().Save(Path.Combine(folder, $"{city.Houses[place.House].Sign}.jpg"));
        }
    }
}
