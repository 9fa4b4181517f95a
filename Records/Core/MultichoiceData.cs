namespace Tarnwick.Records.Core;

public enum BaseDataType
{
    BOOL,
    STRING,
    INT,
    FLOAT,
    LIST_INT,
    LIST_FLOAT,
    SKILL_TYPE,
    LIST_LIST_INT,
}

public sealed class CustomListFloatData
{
    public List<float> elements = [];
}

public sealed class CustomListIntData
{
    public List<int> elements = [];
}

/// A named parameter of one of several types, for the steps of tutorials: "UnitId hero tuft".
[Short(nameof(name), nameof(intData))]
public sealed class MultichoiceData
{
    public string name = "";
    public BaseDataType dataType;
    public bool boolData;
    public int intData;
    public float floatData;
    public string stringData = "";
    public CustomListFloatData listFloatData = new();
    public CustomListIntData listIntData = new();
    public BattleLib.SkillType skillType;
}
