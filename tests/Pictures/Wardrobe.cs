/*
 * Six figures stand in a row from x = -2.1 to 2.15, each dressed from one row of ids.
 */
namespace PicturesTests;

/// <summary>The two basic bodies in clothes of the tables.</summary>
public class Wardrobe : PeoplePicture
{
    protected override float Seconds => 2;

    protected override void Build()
    {
        ShowGround();
        // The order of the rows counts: the loop dresses "Leo" in the first three and "Mina" in
        // the others, so another look for him goes before the fourth row and raises the bound of
        // isMan.
        int[][] looks =
        [
            [5102, 14125, 15107, 16102, 13101, 22003, 23004], [5101, 14105, 15104, 16104, 17101, 22005, 23002],
            [5103, 14131, 15110, 16101, 13106, 22001, 23006],
            [5201, 14221, 15214, 16202, 17202, 22002, 23007], [5203, 14208, 15205, 16203, 22004, 23002],
            [5202, 14230, 15201, 16201, 13208, 22005, 23008],
        ];
        for (var i = 0; i < looks.Length; i++)
        {
            var isMan = i < 3;
            Dress(Show(isMan ? "Leo" : "Mina", new Vector3(i * .85f - 2.1f, 0, 0), 180, "Idle", i * .17f), isMan, looks[i]);
        }
        LookFrom(new Vector3(0, 1.25f, -4.6f), new Vector3(0, .95f, 0));
        Camera.FieldOfView = 34;
    }
}
