namespace Quenvar.Engine;

/// <summary>Set to the element of the same name in the layout file of its class.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class ElementAttribute : Attribute;
