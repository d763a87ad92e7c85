namespace PicturesTests;

/// The smaller things that screens repeat: result, wheel, phone, card on the map.
public class Pieces : InterfacePicture
{
    protected override void Build()
    {
        ShowBoxes();
        PlacePattern("ResultPage", 64, 64);
        PlacePattern("Wheel", 640, 64);
        PlacePattern("PhoneApp", 1160, 64);
        PlacePattern("MapCard", 640, 560);
    }
}
