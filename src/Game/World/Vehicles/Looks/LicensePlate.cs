namespace Veyra.World.Vehicles;

public sealed class LicensePlate : Component
{
    public PlateNumberHolder[] PlateNumberHolders = [];

    /// <summary>Sets the number. It must have one letter or digit per place; otherwise an error is logged and nothing changes.</summary>
    public void SetPlateNumber(string plateNumber)
    {
        if (plateNumber.Length != PlateNumberHolders.Length)
        {
            MLog.Error?.Log(LogModule.Gameplay
                + $"LicensePlate SetPlateNumber: 车牌号长度不匹配！需要{PlateNumberHolders.Length}个字符，当前{plateNumber.Length}");
            return;
        }
        for (var i = 0; i < plateNumber.Length; i++)
            if (ValueOf(plateNumber[i]) < 0)
            {
                MLog.Error?.Log(LogModule.Gameplay + $"LicensePlate SetPlateNumber: 非法字符 '{plateNumber[i]}' 在位置 {i}");
                return;
            }
        for (var i = 0; i < plateNumber.Length; i++)
            PlateNumberHolders[i].SetNumber(ValueOf(plateNumber[i]));
    }

    /// <summary>Returns the index of a character from 0 to 35, or -1 if it is neither a digit nor a letter.</summary>
    static int ValueOf(char sign) => sign switch
    {
        >= '0' and <= '9' => sign - '0',
        >= 'A' and <= 'Z' => sign - 'A' + 10,
        >= 'a' and <= 'z' => sign - 'a' + 10,
        _ => -1,
    };
}
