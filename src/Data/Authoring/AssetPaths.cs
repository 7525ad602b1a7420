using System.Reflection;

namespace Quenvar.Lirra.Data.Authoring;

/// <summary>The path of a picture or a model, with the record that names it.</summary>
public readonly record struct NamedAsset(string Path, AssetKind Kind, object Record);

/// <summary>Lists the pictures and models that the game data names, to check that they exist.</summary>
public static class AssetPaths
{
    /// <summary>What the <see cref="AssetAttribute"/> methods of all records answer, for both genders and all sizes.</summary>
    public static IEnumerable<NamedAsset> Of(GameData data) =>
        from table in typeof(GameData).GetProperties()
        where table.PropertyType.IsArray && !table.PropertyType.GetElementType()!.IsAssignableTo(typeof(QVStringEnum))
        let questions = Questions(table.PropertyType.GetElementType()!)
        from record in (object[])table.GetValue(data)!
        from question in questions
        let path = (string)question.Method.Invoke(record, question.Arguments)!
        // A record may have no picture, as the colours of clan badges.
        where !path.EndsWith('/')
        select new NamedAsset(path, question.Kind, record);

    static (MethodInfo Method, AssetKind Kind, object[] Arguments)[] Questions(Type record) =>
    [
        .. from method in record.GetMethods()
           let mark = method.GetCustomAttribute<AssetAttribute>()
           where mark != null
           from arguments in Arguments(method.GetParameters())
           select (method, mark.Kind, arguments),
    ];

    static IEnumerable<object[]> Arguments(IEnumerable<ParameterInfo> parameters) =>
        parameters.Aggregate<ParameterInfo, IEnumerable<object[]>>(
            [[]], (lists, parameter) => from list in lists from value in Values(parameter.ParameterType) select (object[])[.. list, value]);

    static IEnumerable<object> Values(Type type) =>
        type == typeof(bool) ? [true, false] : type.IsEnum ? Enum.GetValues(type).Cast<object>() : [Gender.Male, Gender.Female];
}
