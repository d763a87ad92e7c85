/*
 * Compares the binary searches in sorted lists with simple counting: the lower bound equals the
 * number of smaller items, the upper bound the number of items not greater. For 3 in the first
 * list these are 1 and 4.
 */
namespace CoreTests;

public class ListExTests
{
    [Fact]
    public void Searches_find_the_edges_of_equal_runs()
    {
        List<int> all = [1, 3, 3, 3, 7];
        List<string> words = ["a", "bb", "cc", "dddd"];
        Compare<int> order = (x, y) => x.CompareTo(y);
        for (var target = 0; target < 9; target++)
        {
            Assert.Equal(all.Count(x => x < target), all.LowerBound(target, order));
            Assert.Equal(all.Count(x => x <= target), all.UpperBound(target, order));
            Assert.Equal(all.Contains(target), all.BinarySearch(target, order, out _));
            Assert.Equal(words.Count(x => x.Length < target), words.LowerBound(target, x => x.Length, order));
            // Searches only the two items from index 1, so the result stays between 1 and 3:
            // target 0 gives 1, target 7 gives 3.
            Assert.Equal(Math.Clamp(all.Count(x => x <= target), 1, 3), all.UpperBound(1, 2, target, order));
        }
        Assert.Equal(0, new List<int>().LowerBound(5, order));
    }
}
