/*
 * Checks that a place on a round follows from the start time and the current time alone, without
 * stored progress, and that rounds survive writing and reading. The results contain the lane, the
 * points the person walks between, and the position.
 */
using System.Numerics;
using Core.Ways;

namespace CoreTests;

/// <summary>Tests people who walk round a square of 10 m at 2 m/s.</summary>
public class RoundTests
{
    /// <summary>
    /// One round is 40 m and takes 20 s.
    /// </summary>
    readonly PedWpLane lane = new(7, [new(0, 0, 0), new(10, 0, 0), new(10, 0, 10), new(0, 0, 10)]);

    /// <summary>
    /// After 24 s he has walked 48 m, one round and 8 m. The other way, 12 m in 6 s lead past point
    /// 3 and 2 m on towards point 2. A point reached exactly counts as the start of the next side.
    /// </summary>
    [Theory]
    [InlineData("one round and 4 s", 0, true, 24, 0, 1, 8, 0)]
    [InlineData("a point exactly", 0, true, 25, 1, 2, 10, 0)]
    [InlineData("the other way", 0, false, 6, 3, 2, 2, 10)]
    [InlineData("before he set out", 0, true, -5, -1, 0, 0, 0)]
    [InlineData("from a point that isn't there", 4, true, 5, -1, -1, 0, 0)]
    public void Every_client_calculates_the_same_place_on_a_round(string _, int entry, bool clockwise, double seconds,
        int from, int to, float x, float z) =>
        Assert.Equal((7, from, to, new Vector3(x, 0, z)),
            lane.GetCurrentPosition(default, entry, clockwise, 2, startTimeStamp: 1000, currentTimeStamp: 1000 + seconds * 1000));

    /// <summary>
    /// In 1.5 s he walks 3 of the 6 m to point 0. The -1 says that he is not on the round yet.
    /// </summary>
    [Fact]
    public void A_person_first_walks_to_the_start_of_his_round() => Assert.Equal((7, -1, 0, new Vector3(0, 0, -3)),
        lane.GetCurrentPosition(new Vector3(0, 0, -6), 0, true, 2, 0, 1500));

    [Fact]
    public void Rounds_are_read_back_as_they_were_written()
    {
        var read = PedWpLane.ReadAll(PedWpLane.WriteAll([lane]))[7];
        Assert.Equal(lane.Points, read.Points);
        Assert.Equal(40, read.LaneLength());
    }
}
