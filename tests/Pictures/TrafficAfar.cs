using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>Cars are drawn to the far end of the city: from a roof at night, and from 300 m above, by day and by night.</summary>
public class TrafficAfar : CityPicture
{
    protected override (Vector3 Eye, Vector3 Target) View => (new Vector3(-60, 38, 300), new Vector3(-20, 8, 0));

    protected override Picture Take()
    {
        Stage.Pass(CityManager.ChangeCity(StreamingSceneManager.curSceneFilePath));
        var pictures = new List<Picture>();
        Keep(22, View.Eye, View.Target);
        Keep(22, new Vector3(40, 300, 60), new Vector3(-10, 0, -120));
        Keep(14, new Vector3(40, 300, 60), new Vector3(-10, 0, -120));
        Keep(14, new Vector3(-180, 90, -230), new Vector3(60, 0, 160));
        return Sheet.Of(pictures, 2);

        void Keep(float hour, Vector3 eye, Vector3 target)
        {
            Graphics.Daylight = Daylight.At(hour);
            LookFrom(eye, target);
            Stage.Pass(4);
            pictures.Add(Graphics.Read().Resized(960, 540));
        }
    }
}
