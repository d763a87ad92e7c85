namespace City.MeshKit;

sealed partial class Shaper
{
    /// <summary>
    /// The strokes of each letter on a grid of 2 by 4. A stroke is a list of points, x before y, and is drawn with one quad for each of its
    /// lines.
    /// </summary>
    static readonly Dictionary<char, string> strokes = new()
    {
        ['A'] = "00 03 14 23 20,02 22", ['B'] = "00 04 14 23 12 02,12 21 10 00", ['C'] = "24 04 00 20", ['D'] = "00 04 14 23 21 10 00",
        ['E'] = "24 04 00 20,02 12", ['F'] = "24 04 00,02 12", ['G'] = "24 04 00 20 22 12", ['H'] = "00 04,20 24,02 22", ['I'] = "10 14",
        ['J'] = "24 21 10 01", ['K'] = "00 04,24 02 20", ['L'] = "04 00 20", ['M'] = "00 04 12 24 20", ['N'] = "00 04 20 24",
        ['O'] = "00 04 24 20 00", ['P'] = "00 04 24 22 02", ['Q'] = "00 04 24 20 00,11 20", ['R'] = "00 04 24 22 02,12 20",
        ['S'] = "24 04 02 22 20 00", ['T'] = "04 24,14 10", ['U'] = "04 00 20 24", ['V'] = "04 10 24", ['W'] = "04 00 12 20 24",
        ['X'] = "00 24,04 20", ['Y'] = "04 12 24,12 10", ['Z'] = "04 24 00 20", ['0'] = "00 04 24 20 00", ['1'] = "03 14 10",
        ['2'] = "04 24 22 02 00 20", ['3'] = "04 24 20 00,02 22", ['4'] = "04 02 22,24 20", ['5'] = "24 04 02 22 20 00",
        ['6'] = "24 04 00 20 22 02", ['7'] = "04 24 10", ['8'] = "00 04 24 20 00,02 22", ['9'] = "22 02 04 24 20 00", ['-'] = "02 22",
        ['+'] = "02 22,11 13", ['.'] = "10 11", [' '] = "",
    };

    /// <summary>
    /// Writes a text around its middle; <paramref name="right"/> points to the reader's right. <paramref name="bold"/> thickens the
    /// strokes, because thin ones flicker far away.
    /// </summary>
    internal Shaper Letters(string text, Vector3 middle, Vector3 right, Vector3 up, float height, float bold = 1)
    {
        const float gap = 1.1f;
        var unit = height / 4;
        var widths = text.Select(WidthOf).ToArray();
        var start = middle - right * ((widths.Sum() + gap * (text.Length - 1)) * unit / 2) - up * (height / 2);
        var pen = 0f;
        for (var i = 0; i < text.Length; i++)
        {
            var shift = new Vector2(pen - LeftOf(text[i]), 0);
            foreach (var line in strokes[text[i]].Split(',', StringSplitOptions.RemoveEmptyEntries))
            {
                var places = line.Split(' ').Select(place => new Vector2(place[0] - '0', place[1] - '0') + shift).ToArray();
                for (var at = 1; at < places.Length; at++)
                    Stroke(start, right * unit, up * unit, places[at - 1], places[at], 0.3f * bold);
            }
            pen += widths[i] + gap;
        }
        return this;
    }

    /// <summary>Returns the column of the grid where a letter begins: 1 for those that are only a stroke in the middle.</summary>
    static int LeftOf(char letter) => letter is 'I' or '.' ? 1 : 0;

    /// <summary>Returns a letter's width on the grid, so that narrow ones leave no holes in a word.</summary>
    static int WidthOf(char letter) => letter switch { 'I' or '.' => 0, '1' => 1, _ => 2 };

    void Stroke(Vector3 start, Vector3 right, Vector3 up, Vector2 from, Vector2 to, float half)
    {
        var along = Vector2.Normalize(to - from) * half;
        var side = new Vector2(-along.Y, along.X);
        Quad(At(from - along - side), At(from - along + side), At(to + along + side), At(to + along - side));

        Vector3 At(Vector2 place) => start + right * place.X + up * place.Y;
    }
}
