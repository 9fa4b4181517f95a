using Tarnwick.Content.Builder.World;

return args switch
{
    ["check", .. var rest] => WorldCommands.Check(rest),
    ["join", var file] => WorldCommands.Join(file),
    ["balance", .. var rest] => WorldCommands.Balance(rest),
    _ => WorldCommands.Help(),
};
