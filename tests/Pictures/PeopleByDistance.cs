using Veyra.Config;

namespace PicturesTests;

/// <summary>A man and a woman in each of the three levels of detail. Arms and clothes stay closed in the simplest one.</summary>
public class PeopleByDistance : DressedPicture
{
    static readonly (ConfigEnum.Gender Gender, int[] Parts)[] people =
        [(ConfigEnum.Gender.Male, [5101, 13101, 14111, 22002, 23005]), (ConfigEnum.Gender.Female, [14222, 15214, 22005])];

    protected override void Build()
    {
        base.Build();
        Camera.FieldOfView = 14;
        LookFrom(new Vector3(0, 1.2f, 20), new Vector3(0, 0.9f, 0));
    }

    protected override Picture Take()
    {
        for (var i = 0; i < 6; i++)
            Dress(people[i % 2].Gender, new Vector3(3.2f - i * 1.3f, 0, 0), people[i % 2].Parts).SetLOD(i / 2);
        Stage.Pass(0.6f);
        return Graphics.Read();
    }
}
