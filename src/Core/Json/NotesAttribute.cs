namespace Quenvar.Json;

/// <summary>Names authored members that a record leaves out: notes for people, or facts that another reader of the file takes.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NotesAttribute(params string[] members) : Attribute
{
    public IReadOnlyList<string> Members => members;
}

/// <summary>Names the only keys that an authored table may have, because its reader asks for them one by one.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class KeysAttribute(params string[] names) : Attribute
{
    public IReadOnlyList<string> Names => names;
}
