/*
 * Shows the city as the environment variable VIEW asks: six numbers for the two points of the view
 * and a word for the light, separated by single spaces.
 */
namespace PicturesTests;

public class Probe : CityPicture
{
    static readonly string[] words = (Environment.GetEnvironmentVariable("VIEW") ?? "0 2 0 0 0 1 noon").Split(' ');
    static readonly float[] n = [.. words.Take(6).Select(w => float.Parse(w, System.Globalization.CultureInfo.InvariantCulture))];

    /// <summary>
    /// Other words than these two give night, but a seventh word must be there.
    /// </summary>
    protected override Daylight Light => words[6] switch { "noon" => Daylight.Noon, "golden" => Daylight.Golden, _ => Daylight.Night };

    protected override (Vector3, Vector3) View => (new Vector3(n[0], n[1], n[2]), new Vector3(n[3], n[4], n[5]));
}
