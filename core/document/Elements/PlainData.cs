namespace KelvoCore.Common.SpecificTypes;

/// <summary>A class that owns no other object, so that a copy of its fields is a deep copy.</summary>
public abstract class PlainData<TSelf> where TSelf : PlainData<TSelf>
{
    public TSelf CloneSpecificDeep() => (TSelf)MemberwiseClone();
}
