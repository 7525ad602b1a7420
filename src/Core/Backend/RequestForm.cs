using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json;
using Quenvar.Json;

namespace Quenvar.Backend;

/// <summary>Converts the properties of a request class to named texts, and the texts back to a request.</summary>
public sealed class RequestForm
{
    static readonly ConcurrentDictionary<Type, RequestForm> forms = new();

    readonly (string Name, PropertyInfo Property)[] parameters;
    readonly ConstructorInfo constructor;

    /// <summary>For each constructor parameter: the name under which it is sent, its type, and its value when it was not sent.</summary>
    readonly (string Name, Type Type, object? Missing)[] arguments;

    RequestForm(Type type)
    {
        parameters = [.. type.GetProperties()
            .Select(property => (property.GetCustomAttribute<ParameterAttribute>()?.Name!, property))
            .Where(parameter => parameter.Item1 != null)];
        constructor = type.GetConstructors()[0];
        var nullability = new NullabilityInfoContext();
        arguments = [.. constructor.GetParameters().Select(argument => (parameters
            .FirstOrDefault(parameter => parameter.Property.Name.Equals(argument.Name, StringComparison.OrdinalIgnoreCase)).Name
            ?? throw new InvalidOperationException($"{type.Name} has no [Parameter] property for \"{argument.Name}\""),
            argument.ParameterType,
            GetMissing(argument.ParameterType, nullability.Create(argument).WriteState == NullabilityState.Nullable)))];
    }

    static object? GetMissing(Type type, bool isOptional) => isOptional ? null
        : type == typeof(string) ? ""
        : type.IsArray ? Array.CreateInstance(type.GetElementType()!, 0)
        : type.IsValueType ? Activator.CreateInstance(type) : null;

    public static RequestForm Of(Type type) => forms.GetOrAdd(type, static type => new(type));

    /// <summary>The texts by name, in the order in which they are signed.</summary>
    public SortedDictionary<string, string> Write(GameRequest request)
    {
        var texts = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (var (name, property) in parameters)
            if (property.GetValue(request) is { } value)
                texts.Add(name, ToText(value));
        return texts;
    }

    /// <summary>Fails with a <see cref="JsonException"/> when a text is not what its property holds.</summary>
    public GameRequest Read(IReadOnlyDictionary<string, string> texts)
    {
        var values = arguments.Select(argument =>
            texts.TryGetValue(argument.Name, out var text) ? FromText(text, argument.Type) : argument.Missing);
        var request = (GameRequest)constructor.Invoke([.. values]);
        foreach (var (name, property) in parameters)
            if (property.CanWrite && texts.TryGetValue(name, out var text))
                property.SetValue(request, FromText(text, property.PropertyType));
        return request;
    }

    /// <summary>A text stays as it is; anything else is its JSON text.</summary>
    static string ToText(object value)
    {
        if (value is string text)
            return text;
        var json = JsonSerializer.SerializeToElement(value, value.GetType(), JsonText.Options);
        return json.ValueKind == JsonValueKind.String ? json.GetString()! : json.GetRawText();
    }

    static object? FromText(string text, Type type)
    {
        if (type == typeof(string))
            return text;
        // Numbers may stand in quotes as well, unless they are the values of an enumeration.
        var isJson = text is ['[' or '{', ..] or "true" or "false"
            || (Nullable.GetUnderlyingType(type) ?? type).IsEnum && int.TryParse(text, out _);
        return JsonSerializer.Deserialize(isJson ? text : JsonSerializer.Serialize(text), type, JsonText.Options);
    }
}
