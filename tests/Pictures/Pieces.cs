namespace PicturesTests;

/// <summary>The smaller pieces that screens share: result page, wheel, phone, and card on the map.</summary>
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
