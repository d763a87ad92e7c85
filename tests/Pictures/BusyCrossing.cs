namespace PicturesTests;

/// <summary>A crossroad of an avenue with traffic: cars keep to their lanes and obey the lights.</summary>
public class BusyCrossing : CityPicture
{
    protected override int Tolerated => 150;

    protected override (Vector3, Vector3) View => (new Vector3(-366, 4, -175), new Vector3(-364, 2, -100));

    protected override float Seconds => 13;

    protected override void Build()
    {
        base.Build();
        var change = CityManager.ChangeCity(StreamingSceneManager.curSceneFilePath);
        Stage.Pass(change);
    }
}
