/*
 * Writes one asset for each collection of shader variants, and a list with the addresses of these
 * assets. The variants are short texts in the code, which Describe splits into shader, keywords
 * and blend mode. To have another variant compiled early, add its text to a collection; a new
 * collection enters the list by itself.
 */
using System.Text.Json;

namespace Content.Recipes;

/// <summary>Lists the shaders that the game compiles during the title screen, so that none has to be compiled while playing.</summary>
sealed class ShaderRecipe : IRecipe
{
    /// <summary>
    /// Ends with a slash, because names are appended to it directly.
    /// </summary>
    const string Folder = "Config/StartConfig/";

    /// <summary>Shaders in the order in which they are needed. Each name is followed by its keywords and its blend mode.</summary>
    static readonly (string Name, string[] Variants)[] collections =
    [
        ("Title", ["Standard", "Standard WINDOWS", "Standard PANE Alpha", "Cloud", "Sky", "Halo Add", "Blur", "Contact Alpha"]),
        ("City", ["Standard LAMPS", "Standard WINDOWS LAMPS", "Standard PANE LAMPS Alpha", "Water", "Overcast Alpha", "Halo FAR Add",
            "Gleam Add", "Standard ARC", "Standard ARC LAMPS", "Missing"]),
        ("People", ["Standard SKINNED", "Standard CLOTH", "Standard CLOTH SKINNED", "Standard SKINNED LAMPS", "Standard CLOTH LAMPS",
            "Standard CLOTH SKINNED LAMPS", "Shadow", "Shadow SKINNED", "Afar", "Afar LAMPS"]),
        ("Effects", ["Spot Alpha", "Spot Add", "Spot DROP Alpha", "Spot RING Alpha", "Puff Alpha", "Picture Alpha",
            "Picture PAINTED Alpha", "Lamps Add", "Finish", "Finish SMOOTH",
            "Outline", "Outline SKINNED", "Finish LOOK", "Finish SMOOTH LOOK", "Blur BRIGHT",
            "Ripple", "Mirror", "Mark Alpha", "Finish SMOOTH LOOK SOFT",
            "SpeedLines Alpha",
            "Interface Alpha"]),
    ];

    public void Make(IOutput output)
    {
        // Both the files and the list get their addresses from Address, so they can't drift apart.
        foreach (var (name, variants) in collections)
            Write(Address(name), new Dictionary<string, object>
                { ["$type"] = "ShaderVariantCollection", ["variants"] = variants.Select(Describe) });
        Write(Folder + "Generated_ShaderVariants_List.asset", new Dictionary<string, object>
        {
            ["$type"] = "ShaderVariantCollectionList",
            ["svcFilePaths"] = collections.Select(static collection => Address(collection.Name)),
        });

        void Write(string address, object content) => output.AddText(address, JsonSerializer.Serialize(content), "data");
    }

    static string Address(string collection) => $"{Folder}{collection}.asset";

    /// <summary>
    /// "Standard PANE LAMPS Alpha" becomes the shader Standard, the keywords PANE and LAMPS, and
    /// the blend Alpha. "Cloud" has no keywords and the blend None.
    /// </summary>
    static Dictionary<string, object> Describe(string variant)
    {
        var words = variant.Split(' ');
        // The blend mode is recognised only as the last word; anywhere else it would stay a
        // keyword.
        var blend = words[^1] is "Add" or "Alpha" ? words[^1] : "None";
        return new() { ["shader"] = words[0], ["keywords"] = words[1..].Except([blend]), ["blend"] = blend };
    }
}
