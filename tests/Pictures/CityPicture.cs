using Engine.Assets;

namespace PicturesTests;

/// Shows the sample city as the game loads it.
public abstract class CityPicture : PictureTest
{
    protected virtual string Template => "City/City.prefab";

    protected virtual Daylight Light => Daylight.Noon;

    /// From bottom to top, in degrees.
    protected virtual float Lens => 60;

    protected override float Seconds => 1;

    protected abstract (Vector3 Eye, Vector3 Target) View { get; }

    protected override void Build()
    {
        AssetStore.Open("city", new ContentFolder(BuildContent())).LoadNow(Template).Get<Template>()!.Instantiate();
        Graphics.Daylight = Light;
        Camera.FieldOfView = Lens;
        LookFrom(View.Eye, View.Target);
    }
}
