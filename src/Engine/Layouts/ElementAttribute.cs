namespace Quenvar.Engine;

/// <summary>Takes the element of the same name out of the layout file of its class.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class ElementAttribute : Attribute;
