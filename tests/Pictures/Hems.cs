namespace PicturesTests;

/// <summary>Coats and skirts that hang over the legs stay outside them, however far the legs swing.</summary>
public class Hems : PeoplePicture
{
    protected override float Seconds => 2;

    protected override void Build()
    {
        ShowGround();
        for (var row = 0; row < 3; row++)
            for (var i = 0; i < 8; i++)
            {
                var isMan = row == 1;
                var person = Show(isMan ? "Leo" : "Mina", new Vector3(i * 1.05f - 3.6f, 0, row * 2.2f), i < 5 ? 20 : 200, "Sprint", i / 8f);
                Dress(person, isMan, row == 0 ? [5202, 14208, 15214, 16202] : isMan ? [5102, 14131, 15112, 16102]
                    : [5201, 14231, 15211, 16202]);
            }
        LookFrom(new Vector3(0, 6f, -9.5f), new Vector3(0, .7f, 2.1f));
        Camera.FieldOfView = 24;
    }
}
