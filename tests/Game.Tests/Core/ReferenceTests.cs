/*
 * Guards the dependencies between the game's folders by reading compiled code instead of source
 * text. The constructor opens the portable PDB beside the game assembly, which links methods and
 * types to source documents and so to folders. Each rule calls AssertNoUse with two predicates,
 * one for the folder of the using method and one for the folders of a used type. Used types come
 * from signatures, local variables and the member tokens found by walking the IL bytes.
 */
using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Core;

/// <summary>Who refers to whom, read out of the built program; its debug information tells in which folder each piece of code stands.</summary>
public sealed class ReferenceTests : IDisposable
{
    const BindingFlags Declared = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;
    /// <summary>
    /// Kind of the debug records that name the documents of a type none of whose methods leads to
    /// one, such as an interface or an enum.
    /// </summary>
    static readonly Guid DocumentsOfTypesWithoutCode = new("932E74BC-DBA9-4478-8D46-0F32A7BAB3D3");

    /// <summary>
    /// Keyed by the signed 16-bit value, so two-byte operations starting with FE have negative
    /// keys; MembersIn casts to short to match them.
    /// </summary>
    static readonly Dictionary<short, OpCode> Operations = typeof(OpCodes).GetFields().Select(f => (OpCode)f.GetValue(null)!).ToDictionary(o => o.Value);

    readonly Assembly game = typeof(RelayNetwork).Assembly;
    readonly MetadataReaderProvider debugFile;
    readonly MetadataReader debug;
    readonly ILookup<int, string> foldersWithoutCode;

    public ReferenceTests()
    {
        debugFile = MetadataReaderProvider.FromPortablePdbStream(File.OpenRead(Path.ChangeExtension(game.Location, ".pdb")));
        debug = debugFile.GetMetadataReader();
        // Maps a type's metadata token to folders. The blob is a row of compressed document
        // numbers, of which the first is read.
        foldersWithoutCode = debug.CustomDebugInformation.Select(debug.GetCustomDebugInformation)
            .Where(i => debug.GetGuid(i.Kind) == DocumentsOfTypesWithoutCode)
            .ToLookup(i => MetadataTokens.GetToken(i.Parent), i => FolderOf(MetadataTokens.DocumentHandle(debug.GetBlobReader(i.Value).ReadCompressedInteger())));
    }

    /// <summary>
    /// The provider owns the file stream and the memory behind the reader, so debug must not be
    /// used after this.
    /// </summary>
    public void Dispose() => debugFile.Dispose();

    /// <summary>Everybody builds on it, so whoever reads it needs to know nothing else of the game.</summary>
    [Fact]
    public void The_core_refers_to_no_other_folder_of_the_game() =>
        AssertNoUse(static folder => folder == "Core", static used => used is [not "Core", ..]);

    /// <summary>A match runs without a menu, and so do practice and tests.</summary>
    [Fact]
    public void Players_weapons_and_effects_know_nothing_of_the_menu() =>
        AssertNoUse(static folder => folder is "Player" or "Weapons" or "Effects", static used => used.Contains("Menu"));

    /// <summary>
    /// Collects all violations before failing, sorted and without repeats, so one run shows the
    /// whole list. GetTypes includes nested types, which brings in the classes generated for
    /// lambdas and iterators.
    /// </summary>
    void AssertNoUse(Func<string?, bool> isUser, Func<string[], bool> isForbidden)
    {
        var wrong = new SortedSet<string>();
        foreach (Type type in game.GetTypes())
        {
            foreach (MethodBase method in CodeOf(type).Where(m => isUser(FolderOf(m))))
            {
                // Both rules reject an empty folder list, so taking the first folder in the
                // message cannot fail.
                foreach (Type used in TypesIn(method).Where(t => isForbidden(FoldersOf(t))))
                    wrong.Add($"{type.Name}.{method.Name} uses {used.Name} of {FoldersOf(used)[0]}");
            }
        }

        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    static IEnumerable<MethodBase> CodeOf(Type type) => [.. type.GetMethods(Declared), .. type.GetConstructors(Declared)];

    string? FolderOf(MethodBase method)
    {
        // The low 24 bits of a token are its row and the top byte is the table: 0x06000012 becomes
        // row 0x12. The document is nil for methods without source lines, such as abstract ones,
        // and they have no folder.
        DocumentHandle document = debug.GetMethodDebugInformation(MetadataTokens.MethodDebugInformationHandle(method.MetadataToken & 0xFFFFFF)).Document;
        return document.IsNil ? null : FolderOf(document);
    }

    /// <summary>The first folder below <c>src/Game</c>.</summary>
    string FolderOf(DocumentHandle document)
    {
        const string Root = "/src/Game/";
        string path = debug.GetString(debug.GetDocument(document).Name).Replace('\\', '/');
        // "/x/src/Game/Core/A.cs" gives "Core"; a file directly in src/Game gives its own file
        // name.
        return path[(path.LastIndexOf(Root, StringComparison.Ordinal) + Root.Length)..].Split('/')[0];
    }

    /// <summary>Empty for types of other programs; several for one that is written in parts, the core first.</summary>
    string[] FoldersOf(Type type) => type.Assembly != game ? [] :
        [.. CodeOf(type).Select(FolderOf).OfType<string>().Concat(foldersWithoutCode[type.MetadataToken]).Distinct().OrderBy(f => f != "Core")];

    /// <summary>Types that a method takes, gives back, keeps meanwhile or calls something of.</summary>
    static IEnumerable<Type> TypesIn(MethodBase method)
    {
        IEnumerable<MemberInfo> members = [method, .. MembersIn(method)];
        return members.SelectMany(TypesOf).Concat(method.GetMethodBody()?.LocalVariables.Select(v => v.LocalType) ?? []).SelectMany(Parts).Distinct();
    }

    /// <summary>
    /// A type also counts with its base and interfaces. A constructor has no return type and stands
    /// in with void.
    /// </summary>
    static IEnumerable<Type> TypesOf(MemberInfo member) => member switch
    {
        Type type => [type, type.BaseType ?? type, .. type.GetInterfaces()],
        FieldInfo field => [field.DeclaringType!, field.FieldType],
        MethodBase method =>
        [
            method.DeclaringType!, (method as MethodInfo)?.ReturnType ?? typeof(void),
            .. method.GetParameters().Select(p => p.ParameterType), .. method.IsGenericMethod ? method.GetGenericArguments() : [],
        ],
        _ => [],
    };

    /// <summary>
    /// Takes arrays, references and constructed generics apart, so List&lt;Foo[]&gt; yields
    /// List&lt;&gt; and Foo and a forbidden type cannot hide inside another.
    /// </summary>
    static IEnumerable<Type> Parts(Type type) =>
        type.HasElementType ? Parts(type.GetElementType()!) : type.IsGenericType ? [type.GetGenericTypeDefinition(), .. type.GetGenericArguments().SelectMany(Parts)] : [type];

    static IEnumerable<MemberInfo> MembersIn(MethodBase method)
    {
        byte[] code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        // Tokens in generic code resolve only with these arguments. Constructors are never
        // generic, and GetGenericArguments would throw for them.
        Type[] typeArguments = method.DeclaringType!.GetGenericArguments(), methodArguments = method.IsGenericMethod ? method.GetGenericArguments() : [];
        for (int at = 0; at < code.Length;)
        {
            OpCode operation = Operations[code[at] == 0xFE ? (short)(0xFE00 | code[at + 1]) : code[at]];
            at += operation.Size;
            if (operation.OperandType is OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineType or OperandType.InlineTok)
                yield return method.Module.ResolveMember(BitConverter.ToInt32(code, at), typeArguments, methodArguments)!;
            // Skips the operand; a wrong size would make the following bytes be read as
            // operations. A switch holds a count and then that many four-byte targets, so three
            // targets take 4 + 4 * 3 = 16 bytes.
            at += operation.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + (4 * BitConverter.ToInt32(code, at)),
                _ => 4,
            };
        }
    }
}
