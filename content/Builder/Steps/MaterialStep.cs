/*
 * Reads each material through a FileCheck, which passes on faults and needed addresses, then adds
 * its bytes unchanged.
 */
using Engine.Assets;

namespace Content.Steps;

/// Materials: "Name.mat.json".
sealed class MaterialStep : IStep
{
    public string[] Endings => [".mat.json"];

    public int Version => 1;

    public void Cook(SourceFile file, IOutput output)
    {
        MaterialFile.Read(file.Bytes, new FileCheck(file, output), out _);
        output.Add(file.Address, MaterialFile.Kind, file.Bytes);
    }
}
