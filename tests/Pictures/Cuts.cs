/*
 * Builds a still group of twelve outfits, each worn by two figures side by side: one idle and
 * turned to the camera, one walking and seen from behind. The position of a look in the list
 * decides its body, so the first half goes to "Leo" in the front row and the second half to "Mina"
 * 2.6 m behind. Show places a figure, and Dress puts the parts on what it returns.
 */
namespace PicturesTests;

/// <summary>The cuts of clothes that the first wardrobe doesn't have, on both bodies, from the front and from behind.</summary>
public class Cuts : PeoplePicture
{
    protected override float Seconds => 2;

    protected override void Build()
    {
        ShowGround();
        int[][] looks =
        [
            [5106, 14141, 15126, 16101, 22002, 23001], [5105, 14145, 15121, 16102, 22004, 23002], [5111, 14149, 15101, 16111, 22001, 23004],
            [5107, 14154, 15109, 16103, 22005, 23002], [5104, 14157, 15122, 16104, 22003, 23003], [5101, 14161, 15105, 16112, 22002, 23006],
            [5203, 14265, 16201, 22001, 23003], [5208, 14211, 15229, 16202, 22004, 23002], [5202, 14244, 15224, 16203, 22003, 23005],
            [5210, 14252, 15228, 16213, 22002, 23004], [5209, 14262, 15205, 16211, 22005, 23002], [5207, 14255, 15230, 16201, 22001, 23007],
        ];
        for (var i = 0; i < looks.Length; i++)
            foreach (var side in new[] { 0, 1 })
            {
                var isMan = i < looks.Length / 2;
                // Each look takes two neighbouring columns, and counting restarts with the second
                // half: look 7, side 1 gives 7 % 6 * 2 + 1 = 3, so x is -2.04. Looks must be added
                // to both halves alike, or two would share a place.
                var column = i % (looks.Length / 2) * 2 + side;
                Dress(Show(isMan ? "Leo" : "Mina", new Vector3(column * .82f - 4.5f, 0, isMan ? 0 : 2.6f),
                    side == 0 ? 196 : 28, side == 0 ? "Idle" : "Walk", i * .13f),
                    isMan, looks[i]);
            }
        LookFrom(new Vector3(0, 5.9f, -8.2f), new Vector3(0, .55f, 1.2f));
        Camera.FieldOfView = 34;
    }
}
