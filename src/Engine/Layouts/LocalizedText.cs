using System.Reflection;

namespace Quenvar.Engine;

/// <summary>Remembers the key behind a text of a layout, so that the text follows a change of language.</summary>
sealed class LocalizedText : Component
{
    Component owner = null!;
    PropertyInfo property = null!;
    string key = "";
    string text = "";

    public void Follow(Component owner, PropertyInfo property, string key, string text)
    {
        Check.That(property.CanRead, $"{owner.GetType().Name}.{property.Name} needs a getter to follow a change of language");
        (this.owner, this.property, this.key, this.text) = (owner, property, key, text);
    }

    /// <summary>Does not replace a text that code has set since.</summary>
    public void Refresh(Func<string, string?> texts)
    {
        if (property.GetValue(owner) as string == text && texts(key) is { } fresh)
            property.SetValue(owner, text = fresh);
    }
}
