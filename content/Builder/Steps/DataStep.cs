/*
 * Reads each data asset through a FileCheck, which passes its faults and needed addresses to the
 * output, then adds the bytes unchanged.
 */
using Engine.Assets;

namespace Content.Steps;

/// Data assets: "Name.asset.json".
sealed class DataStep : IStep
{
    public string[] Endings => [".asset.json"];

    public int Version => 1;

    public void Cook(SourceFile file, IOutput output)
    {
        DataAsset.Read(file.Bytes, new FileCheck(file, output), out _);
        output.Add(file.Address, "data", file.Bytes);
    }
}
